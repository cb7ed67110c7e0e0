import { product } from '@/testing/land';

import { type FertiliserProduct } from '../products';
import {
  getFertiliserManufacturers,
  getProductManufacturers,
  type ProductManufacturerGroup,
} from './catalogue';

const tree = (groups: ProductManufacturerGroup<FertiliserProduct>[]) =>
  groups.map(({ name, categories }) => [
    name,
    ...categories.map(({ name, products }) => `${name}: ${products.map((one) => one.name).join(', ')}`),
  ]);
const made = (manufacturer: string, category: string, name: string, subType = 'Commercial') =>
  product<FertiliserProduct>(name, { manufacturer, category, subType });

describe('Products in a picker', () => {
  it('stand under their manufacturer and category', () => {
    const products = [
      made('B', 'x', 'a'),
      made('A', 'y', 'Bale 9'),
      made('A', 'y', 'Bale 10'),
      made('A', 'x', 'c'),
    ];
    expect(tree(getProductManufacturers(products))).toEqual([
      ['A', 'x: c', 'y: Bale 10, Bale 9'],
      ['B', 'x: a'],
    ]);
    expect(products[0].name).toBe('a');
  });

  it('stand there once, however manufacturers write themselves', () => {
    const products = [made('Acme', 'x', 'a'), made('ACME', 'x', 'b'), made('Acme', 'x', 'c')];
    expect(tree(getProductManufacturers(products)).map(([name]) => name)).toEqual(['Acme', 'ACME']);
  });

  it('begin with the usual manufacturers of fertiliser, without what nobody sells', () => {
    const products = [
      ...['zeta', 'Alpha', 'Ravensdown', 'Ballance'].map((name) => made(name, 'Lime', name)),
      made('Alpha', 'Nitrogen', 'Urea'),
      made('Alpha', 'Nitrogen Plus', 'N-rich'),
      made('Alpha', 'Effluent', 'Pond', 'Effluent'),
      { ...made('', '', 'Loose'), manufacturer: undefined },
    ];
    const groups = tree(getFertiliserManufacturers(products));
    expect(groups.map(([name]) => name)).toEqual(['', 'Ballance', 'Ravensdown', 'Alpha', 'zeta']);
    expect(groups[3]).toEqual(['Alpha', 'Lime: Alpha', 'Nitrogen Plus: N-rich', 'Nitrogen: Urea']);
  });
});
