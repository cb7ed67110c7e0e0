import { isDate, type Moment, onThePhone, onTheWall, type WallTime } from './time';

const months = [
  ...['January', 'February', 'March', 'April', 'May', 'June'],
  ...['July', 'August', 'September', 'October', 'November', 'December'],
];
const weekdays = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];

type Part = string | ((wall: WallTime) => string | number);

const tokens: Record<string, (wall: WallTime) => string | number> = {
  YYYY: ({ year }) => padded(year, 4),
  YY: ({ year }) => padded(year % 100, 2),
  MMMM: ({ month }) => months[month],
  MMM: ({ month }) => months[month].slice(0, 3),
  MM: ({ month }) => padded(month + 1, 2),
  M: ({ month }) => month + 1,
  dddd: ({ weekday }) => weekdays[weekday],
  ddd: ({ weekday }) => weekdays[weekday].slice(0, 3),
  DD: ({ day }) => padded(day, 2),
  D: ({ day }) => day,
  HH: ({ hour }) => padded(hour, 2),
  h: ({ hour }) => hour % 12 || 12,
  mm: ({ minute }) => padded(minute, 2),
  ss: ({ second }) => padded(second, 2),
  SSS: ({ millisecond }) => padded(millisecond, 3),
  A: ({ hour }) => (hour < 12 ? 'AM' : 'PM'),
  a: ({ hour }) => (hour < 12 ? 'am' : 'pm'),
};
const token = new RegExp(Object.keys(tokens).join('|'), 'g');
const patterns = new Map<string, Part[]>();

/** Records may lack a date, or hold 0 in its place. */
type Told = Moment | null | undefined;

/**
 * Formats the farm's date and time with a pattern such as "ddd D MMM YYYY" or "h:mm A" ("LT" for short). Other
 * characters are copied. Returns `""` for an invalid date.
 */
export function formatDate(time: Told, pattern: string): string {
  return time && isDate(time) ? write(onTheWall(time), pattern) : '';
}

/** The same in the phone's own time zone. */
export function formatPhoneDate(time: Told, pattern: string): string {
  return time && isDate(time) ? write(onThePhone(time), pattern) : '';
}

/** "YYYY-MM-DD" */
export function isoDateOf(time: Moment): string {
  return formatDate(time, 'YYYY-MM-DD');
}

function write(wall: WallTime, pattern: string): string {
  let parts = patterns.get(pattern);
  if (!parts) patterns.set(pattern, (parts = partsOf(pattern)));
  let text = '';
  for (const part of parts) text += typeof part === 'string' ? part : part(wall);
  return text;
}

function partsOf(pattern: string): Part[] {
  const spelled = pattern.replace('LT', 'h:mm A');
  const parts: Part[] = [];
  let end = 0;
  for (const { 0: name, index } of spelled.matchAll(token)) {
    parts.push(spelled.slice(end, index), tokens[name]);
    end = index + name.length;
  }
  return [...parts, spelled.slice(end)];
}

function padded(value: number, length: number): string {
  return String(value).padStart(length, '0');
}
