import { product } from '@/testing/land';

import { type FertiliserProduct } from '@/records/products';
import {
  canCalculateNitrogenAmount,
  formatDecimal,
  getEffectiveAmountKgs,
  getEffectiveNitrogen,
  getEstimatedAmount,
  getEstimatedNitrogenPerHectare,
  getEstimatedRate,
  type SpreadAmount,
} from './spread';

const rate = (rateApplied: number): SpreadAmount => ({ recordingMethod: 'Rate', rateApplied });
const amount = (amountApplied: number, amountUnit: string | null): SpreadAmount => ({
  recordingMethod: 'Amount',
  amountApplied,
  amountUnit,
});

it.each<[string, SpreadAmount, number, number | undefined, ...(number | undefined)[]]>([
  // What was spread, on how many hectares, with how much nitrogen; estimated: rate or amount, N/ha; in all: N, product.
  ['2 t', amount(2, 't'), 4, 46, 500, 230, 920, 2000],
  ['2 kg', amount(2, 'kg'), 4, 50, 0.5, 0.25, 1, 2],
  ['480 litres', amount(480, null), 4, 10, 120, 12, 48, 480],
  ['480 litres on who knows how much', amount(480, null), 0, 10, 0, 0, 48, 480],
  ['250 kg/ha', rate(250), 3.5, 20, 875, 50, 175, 875],
  ['250 kg/ha on who knows how much', rate(250), 0, 20, 0, 0, undefined, undefined],
  ['250 kg/ha without nitrogen', rate(250), 3.5, undefined, 875, 0, 0, 875],
  ['nothing yet', {}, 3.5, 20, 0, 0, 0, 0],
])('calculates with %s', (_, spread, area, nitrogenPercent, estimate, perHectare, nitrogen, kgs) => {
  const urea = product<FertiliserProduct>('Urea', { nitrogenPercent });
  const estimated = 'amountApplied' in spread ? getEstimatedRate : getEstimatedAmount;
  expect(estimated(area, spread)).toBe(estimate);
  expect(getEstimatedNitrogenPerHectare(area, spread, urea)).toBe(perHectare);
  const total = canCalculateNitrogenAmount(area, spread)
    ? [getEffectiveNitrogen(area, spread, urea), getEffectiveAmountKgs(area, spread)]
    : [undefined, undefined];
  expect(total).toEqual([nitrogen, kgs]);
});

it.each([
  [0, '', ''],
  [null, '', ''],
  [NaN, '', ''],
  [0.004, '0.00', '0'],
  [12.345, '12.35', '12'],
  [1234.5, '1,234.50', '1,235'],
])('writes %s as %s, or whole as %s', (value, text, whole) => {
  expect([formatDecimal(value), formatDecimal(value, 0)]).toEqual([text, whole]);
});
