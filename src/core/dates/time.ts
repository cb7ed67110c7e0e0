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

/** What a clock and a calendar on the wall show. Months count from 0 (January), weekdays from 0 (Sunday). */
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

const minuteLength = 60_000;
const dayLength = 24 * 60 * minuteLength;
const halfDayLength = dayLength / 2;

export function nowAt(time: Moment): Now {
  const today = dayOf(time);
  return { time, halfDay: halfDayOf(time), today, tomorrow: addDays(today, 1) };
}

export function dayOf(time: Moment): Day {
  return startOf(dayLength, time) as Day;
}

export function halfDayOf(time: Moment): HalfDay {
  return startOf(halfDayLength, time) as HalfDay;
}

export function isAfternoon(time: Moment): boolean {
  return onTheWall(time).hour >= 12;
}

export function morningOf(time: Moment): HalfDay {
  return startOf(dayLength, time) as HalfDay;
}

export function afternoonOf(time: Moment): HalfDay {
  return addHalfDays(morningOf(time), 1);
}

/** The morning or afternoon of a date, which may also be written "YYYY-MM-DD". */
export function halfDayOfDate(date: Moment | string, isPm: boolean): HalfDay {
  const time = typeof date === 'string' ? dayFromIso(date) : date;
  return isPm ? afternoonOf(time) : morningOf(time);
}

export function monthOf(time: Moment): Day {
  const { year, month } = onTheWall(time);
  return dayAt(year, month, 1);
}

/** 00:00 of a date, its month counted from 0. Days and months beyond the end run on into the next month or year. */
export function dayAt(year: number, month: number, day: number): Day {
  return momentAt(Date.UTC(year, month, day)) as Day;
}

/** 00:00 of a date that is written "YYYY-MM-DD". */
export function dayFromIso(date: string): Day {
  return momentAt(Date.parse(date.slice(0, 10))) as Day;
}

export function addDays<T extends Moment>(time: T, count: number): T {
  return addOnTheWall(time, count * dayLength);
}

/**
 * Steps on the wall clock: after 00:00 comes 12:00 of the same date, after 12:00 comes 00:00 of the next,
 * also on the two days a year when the clocks change. Counting 12 elapsed hours instead would call milk
 * clear half a day early each April.
 */
export function addHalfDays<T extends Moment>(time: T, count: number): T {
  return addOnTheWall(time, count * halfDayLength);
}

/** The same time of day on the same date of another month, or on its last date when it is too short. */
export function addMonths<T extends Moment>(time: T, count: number): T {
  const { year, month, day } = onTheWall(time);
  const lastDay = new Date(Date.UTC(year, month + count + 1, 0)).getUTCDate();
  const days = Date.UTC(year, month + count, Math.min(day, lastDay)) - Date.UTC(year, month, day);
  return addOnTheWall(time, days);
}

/** Full days from one time to the other on the wall clock; negative when `to` is the earlier one. */
export function daysBetween(from: Moment, to: Moment): number {
  return Math.trunc((wallOf(to) - wallOf(from)) / dayLength);
}

/** Whether the date exists: records from the server may contain anything. */
export function isDate(time: unknown): time is Moment {
  return typeof time === 'number' && !Number.isNaN(new Date(time).getTime());
}

export function onTheWall(time: Moment): WallTime {
  return wallTime(time, offsetAt(time));
}

/** What the phone's own clock shows, which may stand in another time zone than the farm. */
export function onThePhone(time: Moment): WallTime {
  return wallTime(time, -new Date(time).getTimezoneOffset() * minuteLength);
}

function wallTime(time: Moment, offset: number): WallTime {
  const wall = new Date(time + offset);
  return {
    time,
    year: wall.getUTCFullYear(),
    month: wall.getUTCMonth(),
    day: wall.getUTCDate(),
    weekday: wall.getUTCDay(),
    hour: wall.getUTCHours(),
    minute: wall.getUTCMinutes(),
    second: wall.getUTCSeconds(),
    millisecond: wall.getUTCMilliseconds(),
  };
}

/*
 * The arithmetic. A wall time is the number of milliseconds that the clock would have counted if it had never been
 * changed, so that every day has 24 hours, and steps and starts are plain sums. Lists take thousands of these
 * steps while a farmer waits; asking the time zone data each time would cost a hundred times as much.
 */

function startOf(length: number, time: Moment): Moment {
  return momentAt(Math.floor(wallOf(time) / length) * length);
}

function addOnTheWall<T extends Moment>(time: T, length: number): T {
  return momentAt(wallOf(time) + length) as T;
}

function wallOf(time: Moment): number {
  return time + offsetAt(time);
}

/** A time that the clock shows twice is its first; one that it skips is as much later as the clock jumps. */
function momentAt(wall: number): Moment {
  const before = offsetAt(wall - dayLength);
  const after = offsetAt(wall);
  const isAfterChange = offsetAt(wall - before) !== before && offsetAt(wall - after) === after;
  return wall - (isAfterChange ? after : before);
}

/** A piece of time in which the clock is changed at most once: it is `before` ahead until then, and `after` from then on. */
interface Span {
  readonly change: Moment;
  readonly before: number;
  readonly after: number;
}

const spanLength = 16 * dayLength;
const spans = new Map<number, Span>();

/** How far the farm's clock is ahead of universal time. */
function offsetAt(time: Moment): number {
  const number = Math.floor(time / spanLength);
  let span = spans.get(number);
  if (!span) spans.set(number, (span = readSpan(number * spanLength)));
  return time < span.change ? span.before : span.after;
}

function readSpan(start: Moment): Span {
  const end = start + spanLength;
  if (!isDate(start) || !isDate(end)) return { change: start, before: NaN, after: NaN };
  const before = readOffset(start);
  const after = readOffset(end);
  let [early, late] = [start, end];
  while (before !== after && late - early > minuteLength) {
    const middle = early + Math.floor((late - early) / 2 / minuteLength) * minuteLength;
    if (readOffset(middle) === before) early = middle;
    else late = middle;
  }
  return { change: late, before, after };
}

/** Where the web view doesn't know `Temporal` yet, it takes a moment to load the data of a whole language first. */
const readOffset = 'Temporal' in globalThis ? askTemporal : askIntl();

function askTemporal(time: Moment): number {
  const { offsetNanoseconds } = Temporal.Instant.fromEpochMilliseconds(time).toZonedDateTimeISO(appTimezone);
  return offsetNanoseconds / 1e6;
}

function askIntl(): typeof askTemporal {
  const timeZoneData = new Intl.DateTimeFormat('en-US', {
    timeZone: appTimezone,
    hourCycle: 'h23',
    year: 'numeric',
    month: 'numeric',
    day: 'numeric',
    hour: 'numeric',
    minute: 'numeric',
  });
  return (time) => {
    const [month, day, year, hour, minute] = timeZoneData.format(time).split(/\D+/).map(Number);
    return Date.UTC(year, month - 1, day, hour, minute) - time;
  };
}
