import { inject, Injectable } from '@angular/core';

import { Clock } from './clock';
import { formatDate } from './format';
import { seasonYearOf } from './seasons';
import { addDays, addMonths, dayOf, daysBetween, type HalfDay, type Moment, monthOf } from './time';

const quarterHour = 15 * 60_000;

/** The current time and what follows from it, for services and fields. Rules take `now` as an argument instead. */
@Injectable({ providedIn: 'root' })
export class DateService {
  readonly formatMoment = formatDate;
  private readonly clock = inject(Clock);

  getCurrentTimestamp(): Moment {
    return this.clock.time();
  }

  getCurrentApiTimestamp(): HalfDay {
    return this.clock.now().halfDay;
  }

  /** Not if it lies far ahead: the clock was set back since. */
  isTimestampRecent(time: Moment, duration: number): boolean {
    return Math.abs(this.clock.time() - time) < duration;
  }

  getSeasonStartYear(): number {
    return seasonYearOf(this.clock.time());
  }

  /** Hygiene checks are kept for this month and the 17 before. */
  getTimestampStartOfMhcHistory(): Moment {
    return addMonths(monthOf(this.clock.time()), -17);
  }

  /** The date at which a picker opens: now, or the nearest date within the bounds. */
  getConstrainedCurrentTimestamp(min?: Moment | null, max?: Moment | null): Moment {
    let time = this.clock.time();
    if (min && time < min) time = onDateOf(min, time);
    if (max && time > max) time = onDateOf(max, time);
    return lastQuarterHour(time);
  }

  getConstrainedCurrentTimestampForSpecificDay(day: Moment): Moment {
    return lastQuarterHour(onDateOf(day, this.clock.time()));
  }
}

function onDateOf(date: Moment, time: Moment): Moment {
  return addDays(time, daysBetween(dayOf(time), dayOf(date)));
}

/** The farm's clock is always whole quarters ahead of universal time. */
function lastQuarterHour(time: Moment): Moment {
  return Math.floor(time / quarterHour) * quarterHour;
}
