import { FertiliserApplication } from '@/records/fertiliser-application';
import { getProduct } from '@/records/land/catalogue';
import { type FeedProduct, type FertiliserProduct } from '@/records/products';
import { ofProduct, product } from '@/testing/land';

import {
  formatAmount,
  formatLongNumbers,
  getProductLabel,
  getProductLongName,
  getProductRateAmountUnit,
  getProductsInAgrichemicalApplicationList,
  getProductsInFeedApplicationList,
  getProductsInFeedApplicationString,
} from './product-texts';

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
