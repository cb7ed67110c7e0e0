/*
 * Checks the text written for the farm's time and for the phone's, and the empty text for unusable
 * values. Both formatters share one pattern writer and differ in the clock they read, so the table
 * of patterns runs on `formatDate` alone.
 */
import { farmTime } from '@/testing/farm-time';

import { formatDate, formatPhoneDate, isoDateOf } from './format';
import { type Moment } from './time';

const afternoon = farmTime('2024-03-05 14:07:09.123');

it.each([
  ['ddd D MMM YYYY', 'Tue 5 Mar 2024'],
  ['dddd D MMM YYYY A', 'Tuesday 5 Mar 2024 PM'],
  ['ddd D MMM h:mm A', 'Tue 5 Mar 2:07 PM'],
  ['dddd DD MMM YYYY', 'Tuesday 05 Mar 2024'],
  ['DD MMMM, YYYY', '05 March, 2024'],
  ['D/M/YYYY A', '5/3/2024 PM'],
  ['DD/MM/YYYY', '05/03/2024'],
  ['YYYY-MM-DD HH:mm:ss.SSS', '2024-03-05 14:07:09.123'],
  ['dddd, D MMMM YYYY A', 'Tuesday, 5 March 2024 PM'],
  ['h:mm:ssa, D MMMM YYYY', '2:07:09pm, 5 March 2024'],
  ['h:mm:ss A, ddd D MMMM YY', '2:07:09 PM, Tue 5 March 24'],
  ['D MMM h:mma', '5 Mar 2:07pm'],
  ['LT', '2:07 PM'],
  ['MMM', 'Mar'],
  ['a', 'pm'],
])('writes "%s" as "%s"', (pattern, text) => {
  expect(formatDate(afternoon, pattern)).toBe(text);
});

// Hours 0 and 12 both leave 0 in `hour % 12`, which `|| 12` turns into 12.
it('calls midnight and noon twelve', () => {
  expect(formatDate(farmTime('2024-03-05 00:00'), 'h:mm a')).toBe('12:00 am');
  expect(formatDate(farmTime('2024-03-05 12:00'), 'h:mm a')).toBe('12:00 pm');
});

it("writes the phone's own time for its clock only", () => {
  // Built from local parts (month 6 is July), so the expected text holds in whatever zone the
  // tests run.
  const phoneTime = new Date(2024, 6, 9, 8, 5).getTime();
  expect(formatPhoneDate(phoneTime, 'ddd D MMM h:mm A')).toBe('Tue 9 Jul 8:05 AM');
  expect(isoDateOf(farmTime('2024-03-04 23:30'))).toBe('2024-03-04');
});

it('writes nothing for a date that a record lacks', () => {
  // The first four are falsy and stop at `time &&`; `Infinity` and 'soon' get as far as `isDate`,
  // which rejects them.
  for (const missing of [undefined, null, 0, NaN, Infinity, 'soon']) {
    expect(formatDate(missing as Moment, 'D MMM YYYY')).toBe('');
  }
});
