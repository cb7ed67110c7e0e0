/*
 * Checks the periods through the shared selector service, because the moment of choosing matters
 * as well as the range. The tests set the time with `at`, choose a range and then read the period.
 * The fake clock looks up `time` on each call, so the order of `at` and `choose` decides which
 * moment is kept.
 */
import { TestBed } from '@angular/core/testing';

import { Clock } from '@/core/dates/clock';
import { nowAt } from '@/core/dates/time';
import { farmTime } from '@/testing/farm-time';

import { isInPeriod, periodText, type ReportDateRange } from './report-period';
import { ReportsDateSelectorService } from './reports-date-selector.service';

let time: number;
const at = (text: string) => (time = farmTime(text));
const period = () => TestBed.inject(ReportsDateSelectorService).period(nowAt(time));
const choose = (range: ReportDateRange) => TestBed.inject(ReportsDateSelectorService).choose(range);

// The service asks the clock for the time as soon as it is created, so the clock is provided
// first, and `at` has to run before the first `choose`.
beforeEach(() => {
  const clock = { now: () => nowAt(time) };
  TestBed.configureTestingModule({ providers: [{ provide: Clock, useValue: clock }] });
});

// Months are subtracted from the start of the current month: 31 May goes back to 1 May and then to
// 1 February, so the length of a month plays no part.
it.each<[string, ReportDateRange, string]>([
  ['2021-12-15', '3months', 'Since 1 September 2021'],
  ['2021-12-15', '6months', 'Since 1 June 2021'],
  ['2021-12-15', 'season', 'Since 1 June 2021'],
  ['2024-05-31 23:59', '3months', 'Since 1 February 2024'],
  ['2024-05-31 23:59', '6months', 'Since 1 November 2023'],
  ['2024-05-31 23:59', 'season', 'Since 1 June 2023'],
  ['2024-06-01 00:00', 'season', 'Since 1 June 2024'],
  ['2024-06-01 00:00', 'lastSeason', 'Last Season'],
])('on %s, "%s" is %s', (now, range, expected) => {
  at(now);
  choose(range);
  expect(periodText(period())).toBe(expected);
});

// The start belongs to a period and the end doesn't, so midnight on 1 June 2024 is in `season` and
// not in `lastSeason`.
it.each<[ReportDateRange, string, boolean]>([
  ['season', '2024-05-31 12:00', false],
  ['season', '2024-06-01 00:00', true],
  ['season', '2024-09-01 00:00', true],
  ['lastSeason', '2023-05-31 12:00', false],
  ['lastSeason', '2023-06-01 00:00', true],
  ['lastSeason', '2024-05-31 12:00', true],
  ['lastSeason', '2024-06-01 00:00', false],
])('in June 2024, "%s" has what began on %s: %s', (range, date, expected) => {
  at('2024-06-15');
  choose(range);
  expect(isInPeriod(farmTime(date), period())).toBe(expected);
});

it('keeps its start when a new season begins, but for the last season', () => {
  at('2024-05-31');
  choose('season');
  at('2024-06-01');
  expect(periodText(period())).toBe('Since 1 June 2023');
  at('2024-05-31');
  choose('lastSeason');
  at('2024-06-01');
  expect(period()).toEqual({ start: farmTime('2023-06-01'), end: farmTime('2024-06-01') });
});
