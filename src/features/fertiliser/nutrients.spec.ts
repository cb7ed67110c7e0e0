import { type FertiliserProduct } from '@/records/products';
import { onPaddock, paddock, product } from '@/testing/land';

import { estimatesNote, estimatesOf, totalsOf } from './nutrients';

const paddocks = [paddock('North', { blockArea: 5 }), paddock('Unmeasured')];
const urea = product<FertiliserProduct>('Urea', { rateUnit: 'kg/ha', nitrogenPercent: 46 });
const brew = product<FertiliserProduct>('Brew', { rateUnit: 'litres/ha' });
const amount = { recordingMethod: 'Amount', amountApplied: 2, amountUnit: 't' };
const rate = { recordingMethod: 'Rate', rateApplied: 250 };

it.each([
  ['an amount', amount, urea, true, { 'Est. Rate* (kg/ha)': '500.00', 'Est. kg N/ha*': '230.00' }],
  [
    'an amount of what is a liquid by now',
    amount,
    { ...brew, nitrogenPercent: 46 },
    true,
    { 'Est. Rate* (kg/ha)': '500.00', 'Est. kg N/ha*': '230.00' },
  ],
  ['a rate', rate, urea, true, { 'Est. Amount* (kg)': '1,000', 'Est. kg N/ha*': '115.00' }],
  ['a rate of a liquid', rate, brew, true, { 'Est. Amount* (L)': '1,000', 'Est. L N/ha*': '' }],
  ['nothing yet', {}, urea, true, { 'Est. Amount* (kg)': '', 'Est. kg N/ha*': '' }],
  ['who knows how many hectares', amount, urea, false, { 'Est. Rate* (kg/ha)': '', 'Est. kg N/ha*': '' }],
])('estimates from %s', (_, spread, of, isMeasured, expected) => {
  const unmeasured = onPaddock('Unmeasured', null, { active: !isMeasured });
  const application = { ...spread, paddocks: [onPaddock('North', 80), unmeasured] };
  expect(estimatesOf(application, of, paddocks)).toEqual(expected);
  const [area, coverage] = isMeasured ? ['5.00', '4.00'] : ['', ''];
  const totals = { 'Total Area (ha)': area, 'Total Coverage (ha)': coverage };
  expect(totalsOf(application, paddocks)).toEqual(totals);
});

it.each([
  ['a rate', 'North', rate, /^Calculated from/],
  ['a rate', 'Unmeasured', rate, /^Put a size against/],
  ['an amount', 'Unmeasured', amount, /^Put a size against/],
  ['a rate', 'Unmeasured, Sold', rate, /^Enter the amount in place of the rate/],
  ['an amount', 'Sold', amount, /^$/],
])('says what to enter with %s on %s, as far as that can be done', (_, names, spread, expected) => {
  const lines = names.split(', ').map((name) => onPaddock(name));
  const all = [...paddocks, paddock('Sold', { active: false })];
  expect(estimatesNote({ ...spread, paddocks: lines }, all)).toMatch(expected);
});
