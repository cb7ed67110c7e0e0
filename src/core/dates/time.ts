import { DateTime } from 'luxon';

/**
 * Farms, seasons and the record server live in one time zone, whatever the phone is set to.
 * All three kinds of time are milliseconds since the epoch, so they are stored and compared as numbers;
 * their types keep one from being taken for another.
 */
export const appTimezone = 'Pacific/Auckland';

declare const kindOfTime: unique symbol;

/** Any instant. */
export type Moment = number;
/** 00:00 (AM) or 12:00 (PM) on the farm's wall clock. Doses and withholding periods count in these. */
export type HalfDay = number & { readonly [kindOfTime]: 'half-day' };
/** 00:00 of a date on the farm's wall clock. */
export type Day = number & { readonly [kindOfTime]: 'day' };

/** One moment and what is worked out from it, for rules and views that must agree with each other. */
export interface Now {
  readonly time: Moment;
  readonly halfDay: HalfDay;
  readonly today: Day;
  readonly tomorrow: Day;
}

export function nowAt(time: Moment): Now {
  const today = dayOf(time);
  return { time, halfDay: halfDayOf(time), today, tomorrow: addDays(today, 1) };
}

/** The date and time of day that a clock on the farm's wall shows. */
export function onTheWall(time: Moment): DateTime {
  return DateTime.fromMillis(time, { zone: appTimezone });
}

export function dayOf(time: Moment): Day {
  return onTheWall(time).startOf('day').toMillis() as Day;
}

export function halfDayOf(time: Moment): HalfDay {
  return halfDayAt(onTheWall(time), isAfternoon(time));
}

export function isAfternoon(time: Moment): boolean {
  return onTheWall(time).hour >= 12;
}

export function morningOf(day: Moment): HalfDay {
  return halfDayAt(onTheWall(day), false);
}

export function afternoonOf(day: Moment): HalfDay {
  return halfDayAt(onTheWall(day), true);
}

export function addDays(day: Day, days: number): Day {
  return onTheWall(day).plus({ days }).toMillis() as Day;
}

/**
 * Steps on the wall clock: after 00:00 comes 12:00 of the same date, after 12:00 comes 00:00 of the next,
 * also on the two days a year when the clocks change. Counting 12 elapsed hours instead would call milk
 * clear half a day early each April.
 */
export function addHalfDays(halfDay: HalfDay, count: number): HalfDay {
  const start = onTheWall(halfDay);
  const halves = (start.hour >= 12 ? 1 : 0) + count;
  const date = start.startOf('day').plus({ days: Math.floor(halves / 2) });
  return halfDayAt(date, Math.abs(halves % 2) === 1);
}

function halfDayAt(date: DateTime, afternoon: boolean): HalfDay {
  return date
    .startOf('day')
    .set({ hour: afternoon ? 12 : 0 })
    .toMillis() as HalfDay;
}
