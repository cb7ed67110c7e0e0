import { ofProduct, product } from '@/testing/land';

import { FertiliserApplication } from '../fertiliser-application';
import { type FeedProduct, type FertiliserProduct } from '../products';
import {
  getFertiliserManufacturers,
  getProductManufacturers,
  type ProductManufacturerGroup,
  getProduct,
} from './catalogue';
import {
  formatAmount,
  formatLongNumbers,
  getProductLabel,
  getProductLongName,
  getProductRateAmountUnit,
  getProductsInAgrichemicalApplicationList,
  getProductsInFeedApplicationList,
  getProductsInFeedApplicationString,
} from '@/features/land/product-texts';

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

it.each([
  [0, '0', '0'],
  [1, '1', '1'],
  [0.12345, '0.123', '0.12345'],
  [2.0005, '2.001', '2.0005'],
  [999.99999, '1,000', '999.99999'],
  [12345.6789, '12,345.679', '12,345.679'],
  [null, '', ''],
  [undefined, '', ''],
])('writes the amount %s', (amount, text, ofFeed) => {
  expect([formatAmount(amount), formatLongNumbers(amount)]).toEqual([text, ofFeed]);
});

it('says what was fed and sprayed', () => {
  const products = ['Hay', 'Pasture', 'Meal', 'Weedout'].map((name) => product<FeedProduct>(name));
  const lines = [
    ofProduct('1 Bales of Hay'),
    ofProduct('2500 Square Metres of Pasture'),
    ofProduct('1 kg of Meal'),
    ofProduct('9 Bales of Hay', { active: false }),
    ofProduct('2.5 Litres of Weedout'),
    ofProduct('1 Litres of Unknown'),
  ];
  const said = [
    '1 Bale of Hay',
    '2,500 m2 of Pasture',
    '1 kg of Meal',
    '2.5 Litres of Weedout',
    '1 Litre of ',
  ];
  expect(getProductsInFeedApplicationList(lines, products).map(String)).toEqual(said);
  expect(getProductsInAgrichemicalApplicationList(lines, products).map(String)).toEqual(said);
  expect(String(getProductsInFeedApplicationString(lines.slice(0, 4), products))).toBe(
    'Hay 1 Bale, Pasture 2,500 m2, Meal 1 kg',
  );
  expect(getProductsInFeedApplicationString([], products)).toBe('');
});

it.each([
  [{ origin: null, manufacturer: 'Pakira' }, 'Meal (Pakira)'],
  [{ origin: 'Kestrow', category: 'Grazed', manufacturer: 'Grown on Farm' }, 'Meal (Grazed)'],
  [{ origin: 'NZ Origin', category: 'Grains' }, 'Meal (NZ Origin)'],
  [{ origin: undefined, manufacturer: 'Pakira' }, 'Meal'],
])('tells feeds of one name apart by %o', (but, name) => {
  expect(getProductLongName(product<FeedProduct>('Meal', but))).toBe(name);
});

it.each([
  ['Rate', null, 'Urea', 'kg/ha'],
  ['Amount', 't', 'Urea', 't'],
  ['Amount', 'kg', 'Urea', 'kg'],
  ['Amount', null, 'Urea', 'litres'],
  [null, null, 'Urea', 'kg/ha'],
  ['Rate', null, 'Unknown', ''],
])('counts a fertiliser’s %s in %s of %s', (recordingMethod, amountUnit, name, unit) => {
  const products = [product<FertiliserProduct>('Urea', { rateUnit: 'kg/ha' })];
  const spread = new FertiliserApplication(100);
  Object.assign(spread, { recordingMethod, amountUnit, product: { externalGUID: name } });
  expect(getProductRateAmountUnit(spread, getProduct(name, products))).toBe(unit);
  expect(getProductLabel(spread, products)).toBe(name === 'Urea' ? 'Urea' : '');
});
