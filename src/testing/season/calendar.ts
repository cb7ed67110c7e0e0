import { DateTime } from 'luxon';

import { appTimezone, type Day, type HalfDay, type Moment } from '@/core/dates/time';

/** Half-days since the morning of 1 July 2026, counted by calendar days, independent of the app's dates. */
export type Count = number;

const first = DateTime.fromObject({ year: 2026, month: 7, day: 1 }, { zone: appTimezone });

const dateOf = (count: Count) => first.plus({ days: Math.floor(count / 2) });

/** When the clocks go forward and back, the next season begins, and the test ends. */
export const [clockForward, clockBack, turnOfSeason, end] = [
  '2026-09-27',
  '2027-04-04',
  '2027-06-01',
  '2027-06-14',
].map((date) => 2 * Math.round(DateTime.fromISO(date, { zone: appTimezone }).diff(first, 'days').days));

/** The time at which the farm's clock shows `hour` and `minute` after midnight or noon. */
export function timeIn(count: Count, hour = 0, minute = 0): Moment {
  const halfDay = Math.abs(count % 2) * 12;
  return dateOf(count)
    .set({ hour: halfDay + hour, minute })
    .toMillis();
}

export const halfDayAt = (count: Count) => timeIn(count) as HalfDay;
export const dayAt = (count: Count) => dateOf(count).toMillis() as Day;
export const monthAt = (count: Count) => dateOf(count).month;
export const say = (count: Count) => `${dateOf(count).toFormat('ccc d LLL yyyy')} ${count % 2 ? 'PM' : 'AM'}`;

const counts = new Map<Moment, Count>();
for (let count = -60; count < end + 60; count++) counts.set(timeIn(count), count);

/** Fails if the time isn't the start of a half-day. */
export function countOf(halfDay: Moment): Count {
  const count = counts.get(halfDay);
  if (count === undefined) throw new Error(`${new Date(halfDay).toISOString()} is no half-day of the farm`);
  return count;
}
