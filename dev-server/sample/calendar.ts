import {
  addDays,
  addHalfDays,
  type Day,
  dayAt,
  type HalfDay,
  type Moment,
  nowAt,
  onTheWall,
} from '../../src/core/dates/time.ts';

/** Times as people tell them: so many half-days or days from now, backwards when negative. */
export interface Calendar {
  now: Moment;
  halfDay(from: number): HalfDay;
  day(from: number): Day;
  /** The first day of a month, so many months from this one. */
  month(from: number): Day;
  /** The year in which the dairy season of today began. */
  season: number;
}

export function calendarAt(now: Moment): Calendar {
  const { halfDay, today } = nowAt(now);
  const { year, month } = onTheWall(now);
  return {
    now,
    halfDay: (from) => addHalfDays(halfDay, from),
    day: (from) => addDays(today, from),
    month: (from) => dayAt(year, month + from, 1),
    season: month < 5 ? year - 1 : year,
  };
}
