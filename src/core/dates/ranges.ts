import { appConfig } from '@/core/configuration/app-config';
import { addDays, addHalfDays, addMonths, type Day, dayOf, type Moment } from './time';

/** From `from` on, before `to`. */
export function isInRange(time: Moment, from: Moment, to: Moment): boolean {
  return from <= time && time < to;
}

export function isInDay(time: Moment, day: Moment): boolean {
  return isInRange(time, day, addDays(dayOf(day), 1));
}

/** Each half-day from `from` on, before `to`. */
export function halfDaysInRange<T extends Moment>(from: T, to: Moment): T[] {
  const halfDays: T[] = [];
  for (let halfDay = from; halfDay < to; halfDay = addHalfDays(halfDay, 1)) halfDays.push(halfDay);
  return halfDays;
}

/** Each month from the one that starts at `first` up to the one in which `last` lies. */
export function monthsUpTo(first: Day, last: Moment): Day[] {
  const months: Day[] = [];
  for (let month = first; month <= last; month = addMonths(month, 1)) months.push(month);
  return months;
}

/** A range that ends as the month begins has no part in it, and neither has an empty one. */
export function overlapsMonth(start: Moment, end: Moment, month: Moment): boolean {
  return start < end && start < addMonths(month, 1) && end > month;
}

/** The days of which milk figures are kept, today last. */
export function milkDays(today: Day): Day[] {
  return Array.from({ length: appConfig.mpqPastDays + 1 }, (_, day) =>
    addDays(today, day - appConfig.mpqPastDays),
  );
}
