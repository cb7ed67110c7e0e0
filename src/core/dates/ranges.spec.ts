/*
 * Checks that ranges of half-days, days and months take in their start but not their end, and that
 * seasons turn on 1 June. The edges are tried one millisecond or one minute to either side, where
 * a wrong comparison would show.
 */
import { farmTime } from '@/testing/farm-time';

import { halfDaysInRange, isInDay, isInRange, milkDays, overlapsMonth } from './ranges';
import { monthsSinceLastSeason, seasonOf } from './seasons';
import { type Day } from './time';

it('includes the start of a range and leaves out its end', () => {
  const [tuesday, noon, wednesday] = ['2024-03-05', '2024-03-05 12:00', '2024-03-06'].map((date) =>
    farmTime(date),
  );
  expect(halfDaysInRange(tuesday, farmTime('2024-03-06 12:00'))).toEqual([tuesday, noon, wednesday]);
  // One millisecond past the start is enough to include the half-day that begins there.
  expect(halfDaysInRange(tuesday, tuesday + 1)).toEqual([tuesday]);
  expect(halfDaysInRange(tuesday, tuesday)).toEqual([]);
  const moments = [tuesday, wednesday - 1, wednesday];
  expect(moments.map((time) => isInDay(time, tuesday))).toEqual([true, true, false]);
  expect(moments.map((time) => isInRange(time, tuesday, wednesday))).toEqual([true, true, false]);
});

it.each([
  ['2024-02-10', '2024-03-01', false],
  ['2024-02-10', '2024-03-02', true],
  ['2024-03-31', '2024-05-01', true],
  ['2024-04-01', '2024-05-01', false],
  ['2024-03-10', '2024-03-10', false],
])('says whether %s to %s has a part in March: %s', (start, end, overlaps) => {
  // A start on 31 March still lies before 1 April, where the month ends; a start on 1 April
  // doesn't. The empty range lies inside March and fails on `start < end` alone.
  expect(overlapsMonth(farmTime(start), farmTime(end), farmTime('2024-03-01'))).toBe(overlaps);
});

it('begins a season on 1 June', () => {
  // May is month 4, below `june` (5), so the season year is 2024 - 1.
  expect(seasonOf(farmTime('2024-05-31 23:59'))).toBe(farmTime('2023-06-01'));
  expect(seasonOf(farmTime('2024-06-01'))).toBe(farmTime('2024-06-01'));
});

it('knows the days and months of which milk figures are kept', () => {
  const recentDays = ['2024-02-28', '2024-02-29', '2024-03-01'].map((day) => farmTime(day));
  // Three days follow from `mpqPastDays` being 2; the leap day must be among them.
  expect(milkDays(farmTime<Day>('2024-03-01'))).toEqual(recentDays);
  // March 2024 belongs to season 2023, so the list starts in June 2022: 7 + 12 + 3 = 22 months.
  const months = monthsSinceLastSeason(farmTime('2024-03-01 10:00'));
  expect([months.length, months[0], months.at(-1)]).toEqual([
    22,
    farmTime('2022-06-01'),
    farmTime('2024-03-01'),
  ]);
  // July 2024 is already in season 2024, so the list starts in June 2023: 7 + 7 = 14.
  expect(monthsSinceLastSeason(farmTime('2024-07-10'))).toHaveLength(14);
});
