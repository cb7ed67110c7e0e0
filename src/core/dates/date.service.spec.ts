import { TestBed } from '@angular/core/testing';

import { farmTime } from '@/testing/farm-time';

import { Clock } from './clock';
import { DateService } from './date.service';

function dateServiceAt(now: string): DateService {
  vi.spyOn(TestBed.inject(Clock), 'time').mockReturnValue(farmTime(now));
  return TestBed.inject(DateService);
}

it('knows the half-day, the day and the time until the next half-day', () => {
  const morning = dateServiceAt('2024-03-05 11:59:59.999');
  expect([morning.getCurrentApiTimestamp(), morning.getCurrentApiAmPm()]).toEqual([
    farmTime('2024-03-05'),
    'am',
  ]);
  expect(morning.getMillisecondsTillNextAmPmBoundary()).toBe(1);

  const night = dateServiceAt('2024-03-05 23:30');
  expect([night.getCurrentApiTimestamp(), night.getCurrentApiAmPm()]).toEqual([
    farmTime('2024-03-05 12:00'),
    'pm',
  ]);
  expect(night.getTodayTimestamp()).toBe(farmTime('2024-03-05'));
  expect(night.getCurrentApiEndDayTimestamp()).toBe(farmTime('2024-03-05 23:59:59.999'));

  const clocksGoBack = dateServiceAt('2024-04-07 11:30');
  expect(clocksGoBack.getMillisecondsTillNextAmPmBoundary()).toBe(30 * 60_000);
});

it('splits a half-day into the fields of a form and puts it together again', () => {
  const dates = dateServiceAt('2024-03-05 10:00');
  expect(dates.getApiTimestamp('2024-03-05', true)).toBe(farmTime('2024-03-05 12:00'));
  expect(dates.getApiTimestamp(farmTime('2024-03-05 23:59'), false)).toBe(farmTime('2024-03-05'));
  expect(dates.momentToDateDaypart(farmTime('2024-03-05 12:00'))).toEqual({
    isoDate: '2024-03-05',
    isPm: true,
  });
  expect(dates.momentToDateDaypart('2024-03-05')).toEqual({ isoDate: '2024-03-05', isPm: false });
  expect(dates.formatDateDaypart({ isoDate: '2024-03-05', isPm: true }, 'D MMM h A')).toBe('5 Mar 12 PM');
  expect([0, farmTime('2024-03-05'), farmTime('2024-03-05 12:00')].map(dates.isTimestampPm)).toEqual([
    false,
    false,
    true,
  ]);
});

it('includes the start of a range and leaves out its end', () => {
  const dates = dateServiceAt('2024-03-05 10:00');
  const [tuesday, noon, wednesday] = ['2024-03-05', '2024-03-05 12:00', '2024-03-06'].map((date) =>
    farmTime(date),
  );
  expect(dates.getDayTimestampRange(tuesday, farmTime('2024-03-06 12:00'))).toEqual([
    tuesday,
    noon,
    wednesday,
  ]);
  expect(dates.getDayTimestampRange(tuesday, tuesday + 1)).toEqual([tuesday]);
  expect(dates.getDayTimestampRange(tuesday, tuesday)).toEqual([]);
  expect([tuesday, wednesday - 1, wednesday].map((time) => dates.isTimestampInDay(time, tuesday))).toEqual([
    true,
    true,
    false,
  ]);
  expect([tuesday, wednesday].map((time) => dates.isDateInRange(time, tuesday, wednesday))).toEqual([
    true,
    false,
  ]);
});

it.each([
  ['2024-02-10', '2024-03-01', false],
  ['2024-02-10', '2024-03-02', true],
  ['2024-03-31', '2024-05-01', true],
  ['2024-04-01', '2024-05-01', false],
  ['2024-03-10', '2024-03-10', false],
])('says whether %s to %s has a part in March: %s', (start, end, overlaps) => {
  const dates = dateServiceAt('2024-03-05');
  expect(dates.dateRangeOverlapsMonth(farmTime(start), farmTime(end), farmTime('2024-03-01'))).toBe(overlaps);
});

it('begins a season on 1 June', () => {
  expect(dateServiceAt('2024-05-31 23:59').getSeasonStart()).toBe(farmTime('2023-06-01'));
  expect(dateServiceAt('2024-06-01').getSeasonStart()).toBe(farmTime('2024-06-01'));
  expect(dateServiceAt('2024-06-01').getLastSeasonStart()).toBe(farmTime('2023-06-01'));
});

it.each([
  ['2020-05-31 23:59', '2019/20'],
  ['2019-06-01', '2019/20'],
  ['2008-07-01', '2008/9'],
  ['2099-07-01', '2099/2100'],
  ['2100-07-01', '2100/1'],
])('%s lies in season %s', (time, season) => {
  expect(dateServiceAt('2024-03-05').formatSeasonDateRange(farmTime(time))).toBe(season);
});

it('knows the days and months that milk quality and hygiene checks cover', () => {
  const march = dateServiceAt('2024-03-01 10:00');
  const recentDays = ['2024-02-28', '2024-02-29', '2024-03-01'].map((day) => farmTime(day));
  expect(march.getMpqRecentDaysTimestamps()).toEqual(recentDays);
  expect(march.getMinMpqTimestamp()).toBe(recentDays[0]);
  expect(march.getTimestampStartOfMhcHistory()).toBe(farmTime('2022-10-01'));
  const months = march.getMpqMonthlyTimestamps();
  expect([months.length, months[0], months.at(-1)]).toEqual([
    22,
    farmTime('2022-06-01'),
    farmTime('2024-03-01'),
  ]);
  expect(dateServiceAt('2024-07-10').getMpqMonthlyTimestamps()).toHaveLength(14);
});

it('opens a picker at the last quarter hour, on the nearest date that the bounds allow', () => {
  const dates = dateServiceAt('2024-03-05 10:07');
  const opensAt = (min?: string, max?: string) =>
    dates.getConstrainedCurrentTimestamp(min ? farmTime(min) : null, max ? farmTime(max) : null);
  expect(opensAt()).toBe(farmTime('2024-03-05 10:00'));
  expect(opensAt('2024-03-05 14:00')).toBe(farmTime('2024-03-05 10:00'));
  expect(opensAt('2024-04-08', '2024-05-01')).toBe(farmTime('2024-04-08 10:00'));
  expect(opensAt('2024-01-01', '2024-02-29 06:00')).toBe(farmTime('2024-02-29 10:00'));
  expect(dates.getConstrainedCurrentEndOfMonthTimestamp(farmTime('2024-02-10'))).toBe(
    farmTime('2024-02-29 23:45'),
  );
  expect(dates.getConstrainedCurrentEndOfMonthTimestamp(farmTime('2024-03-01'))).toBe(
    farmTime('2024-03-05 23:45'),
  );
});

it('takes the date that the phone shows for the same date on the farm', () => {
  const chosen = new Date(2024, 2, 5, 22, 30).getTime();
  expect(dateServiceAt('2024-03-05').getApiStartOfDayTimestampForDeviceMoment(chosen)).toBe(
    farmTime('2024-03-05'),
  );
});

it.each([
  [7, '2024-03-12'],
  [undefined, '2024-03-05'],
])('says when stock may graze again after a withholding period of %s days', (withholdingPeriod, clear) => {
  const spray = { appliedDate: farmTime('2024-03-05'), withholdingPeriod };
  expect(dateServiceAt('2024-03-05').getAgrichemicalEstimatedClearTimeStamp(spray)).toBe(farmTime(clear));
});
