/*
 * Checks the arithmetic on the farm's wall clock, above all around the two changes of 2024.
 * Hand-picked cases pin down the edges, and a sweep over three years compares the results with
 * luxon, which works from the time zone data by its own route. Expected values are moments, so an
 * error of one hour in an offset fails a test even where the date would look right.
 */
import { DateTime } from 'luxon';

import { farmTime } from '@/testing/farm-time';

import {
  addDays,
  addHalfDays,
  addMonths,
  appTimezone,
  dayFromIso,
  dayOf,
  daysBetween,
  halfDayOf,
  halfDayOfDate,
  monthOf,
  nowAt,
  onThePhone,
  onTheWall,
} from './time';

// In 2024 the farm's clock went back on 7 April at 03:00 and forward on 29 September at 02:00.
it.each([
  ['2024-03-05 00:00', 1, '2024-03-05 12:00'],
  ['2024-03-05 12:00', 1, '2024-03-06 00:00'],
  ['2024-03-05 00:00', 5, '2024-03-07 12:00'],
  ['2024-03-05 12:00', -60, '2024-02-04 12:00'],
  ['2024-03-05 12:00', -1, '2024-03-05 00:00'],
  ['2024-03-05 12:00', 0, '2024-03-05 12:00'],
  ['2024-04-07 00:00', 1, '2024-04-07 12:00'],
  ['2024-04-06 12:00', 3, '2024-04-08 00:00'],
  ['2024-09-29 00:00', 1, '2024-09-29 12:00'],
  ['2024-09-28 12:00', 2, '2024-09-29 12:00'],
  ['2024-09-28 19:30', 1, '2024-09-29 07:30'],
])('%s and %i half-days more is %s', (start, count, end) => {
  // From 19:30 on 28 September to 07:30 only 11 hours pass, because 02:00 to 03:00 is skipped; the
  // step still adds 12 on the wall.
  expect(addHalfDays(farmTime(start), count)).toBe(farmTime(end));
});

it('counts 13 hours to noon when the clock goes back, and 11 when it goes forward', () => {
  expect(addHalfDays(1712401200000, 1)).toBe(1712448000000);
  expect(addHalfDays(1727524800000, 1)).toBe(1727564400000);
});

it('agrees with the time zone data at any time of three years', () => {
  const start = farmTime('2023-01-01 00:07');
  // Steps of 5 hours share no factor with 24, so the sweep meets each hour of the day once in
  // every five days, while staying at some 5,260 moments.
  for (let time = start; time < farmTime('2026-01-01'); time += 5 * 3_600_000) {
    const wall = DateTime.fromMillis(time, { zone: appTimezone });
    const day = wall.startOf('day');
    const wanted = {
      hour: wall.hour,
      day: day.toMillis(),
      halfDay: day.set({ hour: wall.hour < 12 ? 0 : 12 }).toMillis(),
      month: wall.startOf('month').toMillis(),
      nextDay: day.plus({ days: 1 }).toMillis(),
      monthsAgo: day.minus({ months: 3 }).toMillis(),
    };
    const found = {
      hour: onTheWall(time).hour,
      day: dayOf(time),
      halfDay: halfDayOf(time),
      month: monthOf(time),
      nextDay: addDays(dayOf(time), 1),
      monthsAgo: addMonths(dayOf(time), -3),
    };
    // The message names the moment at which the two disagree, as the loop would otherwise hide it.
    expect(found, wall.toISO()!).toEqual(wanted);
  }
});

it.each([
  ['2024-01-31 10:15', 1, '2024-02-29 10:15'],
  ['2024-03-31', -1, '2024-02-29'],
  ['2024-11-30', 3, '2025-02-28'],
  ['2024-09-15 08:00', 1, '2024-10-15 08:00'],
])('%s and %i months more is %s', (start, count, end) => {
  // The 31st is cut to February's last date, 29 in 2024. November plus 3 is month 13, which
  // `Date.UTC` carries into February 2025, with 28 days. The step from September to October
  // crosses the change and still ends at 08:00.
  expect(addMonths(farmTime(start), count)).toBe(farmTime(end));
});

it('shows a time that the clock skips as later, and one that it shows twice as its first', () => {
  // 02:30 doesn't exist on 29 September. `momentAt` subtracts the offset from before the change,
  // 12 hours, which gives the instant that the clock shows as 03:30.
  expect(addDays(farmTime('2024-09-28 02:30'), 1)).toBe(farmTime('2024-09-29 03:30'));
  // The offset is spelled out because 02:30 comes twice that night; +13:00 is the first, before
  // the clock goes back.
  expect(addDays(farmTime('2024-04-06 02:30'), 1)).toBe(Date.parse('2024-04-07T02:30+13:00'));
});

it.each([
  ['2024-03-04', '2024-03-05', 1],
  ['2024-03-04 00:00:00.001', '2024-03-05', 0],
  ['2024-03-06', '2024-03-05', -1],
  ['2024-04-06', '2024-04-08', 2],
  ['2024-09-28', '2024-09-30', 2],
])('from %s to %s it is %i days', (from, to, days) => {
  // `toBe` tells -0 from 0, and `Math.trunc` gives -0 for less than a day backwards; adding 0
  // removes the sign. From 6 to 8 April 49 hours pass, yet the wall clock counts 2 days.
  expect(daysBetween(farmTime(from), farmTime(to)) + 0).toBe(days);
});

it('works out one moment for all rules', () => {
  expect(nowAt(farmTime('2024-04-07 13:30'))).toEqual({
    time: farmTime('2024-04-07 13:30'),
    halfDay: farmTime('2024-04-07 12:00'),
    today: farmTime('2024-04-07'),
    tomorrow: farmTime('2024-04-08'),
  });
  // The last millisecond before noon still belongs to the morning.
  expect(nowAt(farmTime('2024-03-05 11:59:59.999')).halfDay).toBe(farmTime('2024-03-05'));
  expect(nowAt(farmTime('2024-03-05 23:59:59.999')).halfDay).toBe(farmTime('2024-03-05 12:00'));
});

it('reads a written date as the farm would, and the phone as it stands', () => {
  expect(dayFromIso('2024-03-05')).toBe(farmTime('2024-03-05'));
  expect(halfDayOfDate('2024-03-05', true)).toBe(farmTime('2024-03-05 12:00'));
  // A moment late in the day is first taken back to its 00:00, so `isPm` decides and not the time
  // given.
  expect(halfDayOfDate(farmTime('2024-03-05 23:59'), false)).toBe(farmTime('2024-03-05'));
  expect(onThePhone(new Date(2024, 2, 5, 23, 59).getTime())).toMatchObject({
    year: 2024,
    month: 2,
    day: 5,
    weekday: 2,
    hour: 23,
    minute: 59,
  });
});
