/*
 * Checks the dates that `DateService` derives from the current time, with that time held still.
 */
import { TestBed } from '@angular/core/testing';

import { farmTime } from '@/testing/farm-time';

import { Clock } from './clock';
import { DateService } from './date.service';

function dateServiceAt(now: string): DateService {
  // Replacing `time` is enough, since `now()` goes through it too.
  vi.spyOn(TestBed.inject(Clock), 'time').mockReturnValue(farmTime(now));
  return TestBed.inject(DateService);
}

it('asks for the hygiene checks of a year and a half', () => {
  // 17 months back from March 2024 is October 2022.
  const start = dateServiceAt('2024-03-01 10:00').getTimestampStartOfMhcHistory();
  expect(start).toBe(farmTime('2022-10-01'));
});

it('opens a picker at the last quarter hour, on the nearest date that the bounds allow', () => {
  const dates = dateServiceAt('2024-03-05 10:07');
  const opensAt = (min?: string, max?: string) =>
    dates.getConstrainedCurrentTimestamp(min ? farmTime(min) : null, max ? farmTime(max) : null);
  expect(opensAt()).toBe(farmTime('2024-03-05 10:00'));
  // Bounds move the date only: 14:00 lies on the same date, so zero days are added and 10:00
  // stays.
  expect(opensAt('2024-03-05 14:00')).toBe(farmTime('2024-03-05 10:00'));
  expect(opensAt('2024-04-08', '2024-05-01')).toBe(farmTime('2024-04-08 10:00'));
  // Five days back from 5 March, across the leap day.
  expect(opensAt('2024-01-01', '2024-02-29 06:00')).toBe(farmTime('2024-02-29 10:00'));
});
