import { monthsUpTo } from './ranges';
import { type Day, dayAt, type Moment, onTheWall } from './time';

const june = 5;

/** A dairy season runs from 1 June to 31 May and is known by the year in which it starts. */
export function seasonYearOf(time: Moment): number {
  const { year, month } = onTheWall(time);
  return month < june ? year - 1 : year;
}

export function seasonStart(seasonYear: number): Day {
  return dayAt(seasonYear, june, 1);
}

export function seasonOf(time: Moment): Day {
  return seasonStart(seasonYearOf(time));
}

/** Each month of this season and the last, up to the current one. */
export function monthsSinceLastSeason(now: Moment): Day[] {
  return monthsUpTo(seasonStart(seasonYearOf(now) - 1), now);
}
