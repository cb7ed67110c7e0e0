import { isoDateOf } from './format';
import { afternoonOf, dayFromIso, type HalfDay, isAfternoon, type Moment, morningOf } from './time';

/** A half-day as two fields of a form hold it. */
export interface DateDaypart {
  /** "YYYY-MM-DD" */
  isoDate: string;
  isPm: boolean;
}

/** A text is a date "YYYY-MM-DD", and stands for its morning. */
export function daypartOf(value: Moment | string): DateDaypart {
  const time = timeFrom(value);
  return { isoDate: isoDateOf(time), isPm: isAfternoon(time) };
}

export function halfDayOfDate(date: Moment | string, isPm: boolean): HalfDay {
  const time = timeFrom(date);
  return isPm ? afternoonOf(time) : morningOf(time);
}

function timeFrom(value: Moment | string): Moment {
  return typeof value === 'string' ? dayFromIso(value) : value;
}
