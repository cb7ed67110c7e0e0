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

/**
 * Times as a number of half-days or days from now, negative for the past. Nothing is finer, so a sample stays the same
 * until noon or midnight.
 */
export interface Calendar {
  halfDay(from: number): HalfDay;
  day(from: number): Day;
  /** The first day of a month, so many months from this one. */
  month(from: number): Day;
  /** The year in which the dairy season of today began. */
  season: number;
  /** 0 in June, when a season begins. */
  monthOfSeason: number;
}

export function calendarAt(now: Moment): Calendar {
  const { halfDay, today } = nowAt(now);
  const { year, month } = onTheWall(now);
  return {
    halfDay: (from) => addHalfDays(halfDay, from),
    day: (from) => addDays(today, from),
    month: (from) => dayAt(year, month + from, 1),
    season: month < 5 ? year - 1 : year,
    monthOfSeason: (month + 7) % 12,
  };
}
