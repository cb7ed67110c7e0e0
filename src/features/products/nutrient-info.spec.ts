/*
 * Checks the estimates against figures that can be worked out by hand, for both recording methods,
 * and then what is shown when a paddock has no size.
 */
import { type FertiliserProduct } from '@/records/products';
import { onPaddock, paddock, product } from '@/testing/land';

import { estimates, type SpreadOnPaddocks } from './nutrient-info';

const paddocks = [paddock('North', { blockArea: 5 }), paddock('Unmeasured', { blockArea: null })];
const urea = product<FertiliserProduct>('Urea', { rateUnit: 'kg/ha', nitrogenPercent: 46 });
const brew = product<FertiliserProduct>('Brew', { rateUnit: 'litres/ha' });
const amount = { recordingMethod: 'Amount', amountApplied: 2, amountUnit: 't' };
const rate = { recordingMethod: 'Rate', rateApplied: 250 };
/**
 * An inactive line on a paddock without a size, there to prove that it doesn't blank the totals.
 */
const removed = onPaddock('Unmeasured', null, { active: false });

it.each<[string, SpreadOnPaddocks, FertiliserProduct, object]>([
  ['tonnes', amount, urea, { 'Est. Rate* (kg/ha)': '500.00', 'Est. kg N/ha*': '230.00' }],
  ['a rate', rate, urea, { 'Est. Amount* (kg)': '1,000', 'Est. kg N/ha*': '115.00' }],
  ['a rate that isn’t there yet', {}, urea, { 'Est. Amount* (kg)': '', 'Est. kg N/ha*': '' }],
  ['litres of what has no nitrogen', rate, brew, { 'Est. Amount* (L)': '1,000', 'Est. L N/ha*': '' }],
])('says what %s come to', (_, spread, of, facts) => {
  // 80% of 5 ha is 4 ha. So 2 t comes to 500 kg/ha, of which 46% is 230 kg N, and a rate of 250
  // comes to 1,000 in all.
  const on = { ...spread, paddocks: [onPaddock('North', 80), removed] };
  expect(estimates(on, of, paddocks, false).facts).toEqual([facts]);
  expect(estimates(on, of, paddocks, true).facts[0]).toEqual({
    'Total Area (ha)': '5.00',
    'Total Coverage (ha)': '4.00',
  });
});

it('asks for the size of a paddock that has none', () => {
  const on = { ...amount, paddocks: [onPaddock('North'), onPaddock('Unmeasured')] };
  const { facts, note } = estimates(on, urea, paddocks, true);
  // One active paddock without a size is enough to blank every figure, totals included.
  expect(facts.flatMap((line) => Object.values(line)).join('')).toBe('');
  expect(note).toContain('Put a size');
});
