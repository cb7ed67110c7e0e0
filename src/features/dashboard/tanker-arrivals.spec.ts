/*
 * Checks which estimate `nextArrivals` picks for a farm at 09:00 on 5 June, and that it copes with
 * malformed entries.
 */
import { farmTime } from '@/testing/farm-time';
import { nowIs } from '@/testing/treatments';

import { nextArrivals } from './tanker-arrivals';

// An estimate of 07:10 today still wins at 09:00, since the comparison is with the start of the
// day and not with the present time.
it.each([
  ['today’s, though an older one never came to an end', ['06-03 07:10', '06-05 16:45'], '06-05 16:45'],
  ['one of this morning until it has come', ['06-05 07:10', '06-05 16:45'], '06-05 07:10'],
  ['the next one', ['06-04 07:10', '06-06 07:10', '06-07 07:10'], '06-06 07:10'],
  [
    'the last one from before today, where there is no later one',
    ['06-03 07:10', '06-04 07:10'],
    '06-04 07:10',
  ],
])('of several estimates shows %s', (_, estimates, shown) => {
  const time = (text: string) => farmTime(`2024-${text}`);
  const entries = estimates.map((text) => ({
    arrivalAtFarmNzt: time(text),
    arrivalAtSiteStatus: 'Estimated',
  }));
  // The ids are text in the data but numbers in the map.
  expect(nextArrivals({ 1: entries }, nowIs('5 Jun 09:00')).get(1)).toBe(time(shown));
});

it.each<unknown>([null, {}, '', [null]])('expects no tanker where %j was sent', (entries) => {
  const arrivals = { 1: entries } as Parameters<typeof nextArrivals>[0];
  expect(nextArrivals(arrivals, nowIs('5 Jun 09:00')).size).toBe(0);
});
