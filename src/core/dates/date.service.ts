import { Injectable } from '@angular/core';

import { appTimezone, type Day, type HalfDay, type Moment } from './time';

/** What a clock on the wall shows at a moment. Months count from 0 (January), weekdays from 0 (Sunday). */
export interface WallTime {
  readonly time: Moment;
  readonly year: number;
  readonly month: number;
  readonly day: number;
  readonly weekday: number;
  readonly hour: number;
  readonly minute: number;
  readonly second: number;
  readonly millisecond: number;
}

/** A half-day as two fields of a form hold it. */
export interface DateDaypart {
  /** "YYYY-MM-DD" */
  isoDate: string;
  isPm: boolean;
}

type CalendarUnit = 'days' | 'weeks' | 'months';
const notBuilt = (): never => {
  throw new Error('not built yet');
};

/** Where services and pages compute, compare and format dates. Rules import the functions beside it. */
@Injectable({ providedIn: 'root' })
export class DateService {
  readonly appTimezone = appTimezone;

  getCurrentTimestamp: () => Moment = notBuilt;
  getCurrentMoment: () => WallTime = notBuilt;
  getCurrentApiTimestamp: () => HalfDay = notBuilt;
  getCurrentApiAmPm: () => 'am' | 'pm' = notBuilt;
  isCurrentApiAm: () => boolean = notBuilt;
  getCurrentApiDateIsoString: () => string = notBuilt;
  getCurrentApiTimestring: () => string = notBuilt;
  getCurrentApiStartDayTimestamp: () => Day = notBuilt;
  getCurrentApiEndDayTimestamp: () => Moment = notBuilt;
  getMillisecondsTillNextAmPmBoundary: () => number = notBuilt;
  getApiTimestamp: (value: Moment | string, isPm: boolean) => HalfDay = notBuilt;
  getAmPmTimestamp: (value: Moment | string, isPm: boolean) => HalfDay = notBuilt;
  momentToDateDaypart: (value: Moment | string) => DateDaypart = notBuilt;
  dateDaypartToMoment: (daypart: DateDaypart) => WallTime = notBuilt;
  formatDateDaypart: (daypart: DateDaypart, pattern: string) => string = notBuilt;
  isTimestampPm: (time?: Moment | null) => boolean = notBuilt;
  addHalfDays: (time: Moment, count: number) => Moment = notBuilt;
  getDayTimestampRange: (from: Moment, to: Moment) => Moment[] = notBuilt;

  getTodayTimestamp: () => Day = notBuilt;
  getTomorrowTimestamp: () => Day = notBuilt;
  getYesterdayTimestamp: () => Day = notBuilt;
  getStartOfDayForTimestamp: (time: Moment) => Day = notBuilt;
  getMonthTimestamp: () => Day = notBuilt;
  getStartOfMonthForTimestamp: (time: Moment) => Day = notBuilt;
  getStartOfMonthTimestamp: (time?: Moment | null) => Day = notBuilt;
  getMonthStart: (year: number, month: number) => WallTime = notBuilt;
  getZeroBasedMonthFromTimestamp: (time: Moment) => number = notBuilt;
  getStartOfWeekTimestamp: (time: Moment) => Day = notBuilt;
  addWeeks: (time: Moment, count: number) => Moment = notBuilt;
  addMonths: (time: Moment, count: number) => Moment = notBuilt;
  getCurrentTimestampWithAddedDuration: (amount: number, unit: CalendarUnit) => Moment = notBuilt;
  getCurrentTimestampWithSubtractedDuration: (amount: number, unit: CalendarUnit) => Moment = notBuilt;
  getDaysSince: (time: Moment) => number = notBuilt;
  isTimestampToday: (time: Moment) => boolean = notBuilt;
  isTimestampYesterday: (time: Moment) => boolean = notBuilt;
  isTimestampInDay: (time: Moment, dayStart: Moment) => boolean = notBuilt;
  isDateInRange: (time: Moment, from: Moment, to: Moment) => boolean = notBuilt;
  dateRangeOverlapsMonth: (start: Moment, end: Moment, monthStart: Moment) => boolean = notBuilt;
  isTimestampRecent: (time: Moment, duration: number) => boolean = notBuilt;
  isTimeExpired: (time: Moment, duration: number) => boolean = notBuilt;

  getSeasonStartYear: () => number = notBuilt;
  getSeasonStart: () => Day = notBuilt;
  getLastSeasonStart: () => Day = notBuilt;
  getStartOfSeasonForTimestamp: (time: Moment) => Day = notBuilt;
  isTimestampBeforeThisSeason: (time: Moment) => boolean = notBuilt;
  isTimestampInSameSeason: (one: Moment, other: Moment) => boolean = notBuilt;
  formatSeasonDateRange: (time: Moment) => string = notBuilt;

  getMinMpqTimestamp: () => Day = notBuilt;
  getMpqRecentDaysTimestamps: () => Day[] = notBuilt;
  getMpqMonthlyTimestamps: () => Day[] = notBuilt;
  getTimestampStartOfMhcHistory: () => Day = notBuilt;

  getConstrainedCurrentTimestamp: (min?: Moment | null, max?: Moment | null) => Moment = notBuilt;
  getConstrainedCurrentTimestampForSpecificDay: (day: Moment) => Moment = notBuilt;
  getConstrainedCurrentEndOfMonthTimestamp: (time: Moment) => Moment = notBuilt;
  getApiStartOfDayTimestampForDeviceMoment: (deviceDate: Moment | Date | WallTime) => Day = notBuilt;
  getMomentForCalendarOnly: (value: Moment) => WallTime = notBuilt;
  formatMomentForCalendarOnly: (value: Moment | WallTime, pattern: string) => string = notBuilt;
  getMomentForCalendarDateOnly: (value: Moment) => WallTime = notBuilt;
  logMoment: (label: string, moment: WallTime) => void = notBuilt;

  formatMoment: (value: Moment | WallTime, pattern: string) => string = notBuilt;
  formatIsoDate: (time: Moment) => string = notBuilt;
  getAgrichemicalEstimatedClearTimeStamp: (application: SprayedArea) => Moment = notBuilt;
  getAgrichemicalEstimatedClearDate: (application: SprayedArea, pattern: string) => string = notBuilt;
}

/** What tells when animals may graze again. */
export interface SprayedArea {
  appliedDate: Moment;
  /** In days. */
  withholdingPeriod: number;
}
