import { inject, Injectable } from '@angular/core';

import { Clock } from './clock';
import { type DateDaypart, daypartOf, halfDayOfDate } from './daypart';
import { formatDate, formatPhoneDate, isoDateOf, momentOf } from './format';
import { halfDaysInRange, isInDay, isInRange, milkDays, overlapsMonth } from './ranges';
import { monthsSinceLastSeason, seasonLabel, seasonOf, seasonStart, seasonYearOf } from './seasons';
import { getAgrichemicalEstimatedClearTimeStamp, type SprayedArea } from './sprayed-area';
import {
  addDays,
  addHalfDays,
  addMonths,
  appTimezone,
  type Day,
  dayAt,
  dayOf,
  daysBetween,
  type HalfDay,
  isAfternoon,
  type Moment,
  monthOf,
  onThePhone,
  onTheWall,
  type WallTime,
} from './time';

const quarterHour = 15 * 60_000;
const steps = {
  days: addDays,
  weeks: (time: Moment, count: number) => addDays(time, 7 * count),
  months: addMonths,
};

/** Where services and pages ask for dates. Rules import the functions behind it, and take `now` as an argument. */
@Injectable({ providedIn: 'root' })
export class DateService {
  readonly appTimezone = appTimezone;

  readonly getApiTimestamp = halfDayOfDate;
  readonly getAmPmTimestamp = halfDayOfDate;
  readonly momentToDateDaypart = daypartOf;
  readonly addHalfDays = addHalfDays;
  readonly getDayTimestampRange = halfDaysInRange;

  readonly getStartOfDayForTimestamp = dayOf;
  readonly getStartOfMonthForTimestamp = monthOf;
  readonly addWeeks = steps.weeks;
  readonly addMonths = addMonths;
  readonly isTimestampInDay = isInDay;
  readonly isDateInRange = isInRange;
  readonly dateRangeOverlapsMonth = overlapsMonth;

  readonly getStartOfSeasonForTimestamp = seasonOf;
  readonly formatSeasonDateRange = seasonLabel;

  readonly getAgrichemicalEstimatedClearTimeStamp = getAgrichemicalEstimatedClearTimeStamp;

  readonly formatMoment = formatDate;
  readonly formatIsoDate = isoDateOf;
  readonly formatMomentForCalendarOnly = formatPhoneDate;
  readonly getMomentForCalendarOnly = onThePhone;
  readonly getMomentForCalendarDateOnly = onTheWall;

  private readonly clock = inject(Clock);

  getCurrentTimestamp(): Moment {
    return this.clock.time();
  }

  getCurrentMoment(): WallTime {
    return onTheWall(this.clock.time());
  }

  getCurrentApiTimestamp(): HalfDay {
    return this.clock.now().halfDay;
  }

  getCurrentApiAmPm(): 'am' | 'pm' {
    return isAfternoon(this.clock.time()) ? 'pm' : 'am';
  }

  isCurrentApiAm(): boolean {
    return this.getCurrentApiAmPm() === 'am';
  }

  getCurrentApiDateIsoString(): string {
    return isoDateOf(this.clock.time());
  }

  getCurrentApiTimestring(): string {
    return formatDate(this.clock.time(), 'dddd, D MMMM YYYY A');
  }

  getCurrentApiStartDayTimestamp(): Day {
    return this.getTodayTimestamp();
  }

  getCurrentApiEndDayTimestamp(): Moment {
    return this.getTomorrowTimestamp() - 1;
  }

  getMillisecondsTillNextAmPmBoundary(): number {
    const { time, halfDay } = this.clock.now();
    const next = addHalfDays(halfDay, 1);
    console.log(
      `DateService.getMillisecondsTillNextAmPmBoundary: ${halfDay}, ${next}, ${time}: ${next - time}`,
    );
    return next - time;
  }

  dateDaypartToMoment({ isoDate, isPm }: DateDaypart): WallTime {
    return onTheWall(halfDayOfDate(isoDate, isPm));
  }

  formatDateDaypart({ isoDate, isPm }: DateDaypart, pattern: string): string {
    return formatDate(halfDayOfDate(isoDate, isPm), pattern);
  }

  isTimestampPm(time?: Moment | null): boolean {
    return !!time && isAfternoon(time);
  }

  getTodayTimestamp(): Day {
    return this.clock.now().today;
  }

  getTomorrowTimestamp(): Day {
    return this.clock.now().tomorrow;
  }

  getYesterdayTimestamp(): Day {
    return addDays(this.getTodayTimestamp(), -1);
  }

  getMonthTimestamp(): Day {
    return monthOf(this.clock.time());
  }

  getStartOfMonthTimestamp(time?: Moment | null): Day {
    return monthOf(time || this.clock.time());
  }

  /** The month counts from 0. */
  getMonthStart(year: number, month: number): WallTime {
    return onTheWall(dayAt(year, month, 1));
  }

  getZeroBasedMonthFromTimestamp(time: Moment): number {
    return onTheWall(time).month;
  }

  /** Weeks begin on Sunday. */
  getStartOfWeekTimestamp(time: Moment): Day {
    return addDays(dayOf(time), -onTheWall(time).weekday);
  }

  getCurrentTimestampWithAddedDuration(amount: number, unit: keyof typeof steps): Moment {
    return steps[unit](this.clock.time(), amount);
  }

  getCurrentTimestampWithSubtractedDuration(amount: number, unit: keyof typeof steps): Moment {
    return steps[unit](this.clock.time(), -amount);
  }

  getDaysSince(time: Moment): number {
    return daysBetween(time, this.getTodayTimestamp());
  }

  isTimestampToday(time: Moment): boolean {
    return time === this.getTodayTimestamp();
  }

  isTimestampYesterday(time: Moment): boolean {
    return time === this.getYesterdayTimestamp();
  }

  isTimestampRecent(time: Moment, duration: number): boolean {
    return this.clock.time() - time < duration;
  }

  isTimeExpired(time: Moment, duration: number): boolean {
    return this.clock.time() >= time + duration;
  }

  getSeasonStartYear(): number {
    return seasonYearOf(this.clock.time());
  }

  getSeasonStart(): Day {
    return seasonOf(this.clock.time());
  }

  getLastSeasonStart(): Day {
    return seasonStart(this.getSeasonStartYear() - 1);
  }

  isTimestampBeforeThisSeason(time: Moment): boolean {
    return time < this.getSeasonStart();
  }

  isTimestampInSameSeason(one: Moment, other: Moment): boolean {
    return seasonYearOf(one) === seasonYearOf(other);
  }

  getMinMpqTimestamp(): Day {
    return this.getMpqRecentDaysTimestamps()[0];
  }

  getMpqRecentDaysTimestamps(): Day[] {
    return milkDays(this.getTodayTimestamp());
  }

  getMpqMonthlyTimestamps(): Day[] {
    return monthsSinceLastSeason(this.clock.time());
  }

  /** Hygiene checks are kept for this month and the 17 before. */
  getTimestampStartOfMhcHistory(): Day {
    return addMonths(this.getMonthTimestamp(), -17);
  }

  /** Where a picker opens: now, on the nearest date that the bounds allow. */
  getConstrainedCurrentTimestamp(min?: Moment | null, max?: Moment | null): Moment {
    let time = this.clock.time();
    if (min && time < min) time = onDateOf(min, time);
    if (max && time > max) time = onDateOf(max, time);
    return lastQuarterHour(time);
  }

  getConstrainedCurrentTimestampForSpecificDay(day: Moment): Moment {
    return lastQuarterHour(onDateOf(day, this.clock.time()));
  }

  getConstrainedCurrentEndOfMonthTimestamp(time: Moment): Moment {
    const endOfMonth = addMonths(monthOf(time), 1) - 1;
    return lastQuarterHour(Math.min(endOfMonth, this.getCurrentApiEndDayTimestamp()));
  }

  /** The farm's day with the date that the phone shows at that moment. */
  getApiStartOfDayTimestampForDeviceMoment(deviceDate: Moment | WallTime): Day {
    const { year, month, day } = onThePhone(momentOf(deviceDate));
    const start = dayAt(year, month, day);
    console.log(
      `DateService.getApiStartOfDayTimestampForDeviceMoment: ${year}-${month + 1}-${day} is ${start}`,
    );
    return start;
  }

  logMoment(label: string, moment: WallTime): void {
    const { year, month, day, hour, minute, second, millisecond, time } = moment;
    console.log(label, moment);
    console.log(`${day}/${month + 1}/${year} ${hour}:${minute}:${second}.${millisecond} ${time}`);
  }

  getAgrichemicalEstimatedClearDate(application: SprayedArea, pattern: string): string {
    return formatDate(getAgrichemicalEstimatedClearTimeStamp(application), pattern);
  }
}

function onDateOf(date: Moment, time: Moment): Moment {
  return addDays(time, daysBetween(dayOf(time), dayOf(date)));
}

/** The farm's clock is always whole quarters ahead of universal time. */
function lastQuarterHour(time: Moment): Moment {
  return Math.floor(time / quarterHour) * quarterHour;
}
