import config from '@/assets/data/mhc-checks.config.json';
import { type Day, nowAt } from '@/core/dates/time';
import { dateOfSave } from '@/records/merge/merging';
import { type MhcChecksConfig } from '@/records/mhc-checks-config';
import { type MhcCheck, type MhcMonthData } from '@/records/mhc-month-data';
import { withStatus } from '@/records/mhc-status';
import { farmTime } from '@/testing/farm-time';

import {
  getChecksCompletedList,
  getPreparedMonthConfig,
  groupsOf,
  lastChangedBy,
  newMonth,
  seasonMonths,
  wholeMonth,
} from './months';

const checksConfig = config as MhcChecksConfig;

it('a check of temperatures is complete with just the readings that its page asks for', () => {
  const asked = checksConfig.monthConfig.flatMap((check) =>
    check.checkType === 'temp'
      ? { type: check.type, fields: check.params.inputs.map(({ model }) => model) }
      : [],
  );
  expect(asked).toHaveLength(3);
  for (const { type, fields } of asked) {
    const statusWith = (readings: readonly string[]) =>
      withStatus({ type, ...Object.fromEntries(readings.map((field) => [field, '7'])) } as MhcCheck).status;
    expect(statusWith(fields), type).toBe('COMPLETE');
    for (const left of fields)
      expect(statusWith(fields.filter((field) => field !== left)), `${type} without ${left}`).toBe(
        'INCOMPLETE',
      );
  }
});

const month = (text: string) => farmTime<Day>(`${text}-01`);

const stored = (date: string, status: MhcCheck['status'], ...types: MhcCheck['type'][]): MhcMonthData => ({
  ...newMonth(checksConfig, month(date), 100),
  content: { checks: types.map((type) => ({ type, status }) as MhcCheck) },
});
const monthsOn = (date: string, months: MhcMonthData[] = [], accessStartDate?: number) =>
  seasonMonths(checksConfig, months, { id: 100, accessStartDate }, nowAt(farmTime(`${date} 09:00`)));

it.each([
  ['2026-01', 21, 'Milk Cooling', 'Surrounds / Tanker Loop'],
  ['2026-02', 21, 'Extended Milk Cooling', 'Surrounds / Tanker Loop'],
  ['2026-03', 22, 'Milk Cooling', 'Drug Expiry'],
  ['2026-10', 21, 'Extended Milk Cooling', 'Surrounds / Tanker Loop'],
  ['2026-12', 22, 'Milk Cooling', 'Drug Expiry'],
])('%s has %i checks, with %s in the middle and %s at the end', (date, count, cooling, last) => {
  const checks = getPreparedMonthConfig(checksConfig, month(date));
  expect([checks.length, checks[15].title, checks.at(-1)?.title]).toEqual([count, cooling, last]);
  expect(checks.map(({ index, id }) => [index, id])).toEqual(checks.map((_, index) => [index, index + 1]));
  const whole = wholeMonth(checksConfig, newMonth(checksConfig, month(date), 100));
  for (const { type } of checks)
    expect(whole.content.checks.filter((check) => check.type === type)).toHaveLength(1);
});

it('goes back a year and a half, over two ends of a year, and counts what is done', () => {
  const months = monthsOn('2026-03-31', [
    stored('2026-03', 'COMPLETE_WITH_ISSUES', 'LINERS', 'DRUG_EXPIRY'),
    stored('2026-02', 'COMPLETE', 'MILK_COOLING', 'CLAWS'),
  ]);
  const lines = months.map(
    ({ name, checksCompleted, totalChecks }) => `${name} ${checksCompleted}/${totalChecks}`,
  );
  expect(lines.slice(0, 3)).toEqual(['March 2/22', 'February 1/21', 'January 0/21']);
  expect(months).toHaveLength(18);
  expect(months.at(-1)).toMatchObject({ name: 'October', timestamp: month('2024-10') });
});

it.each<[string, MhcCheck['type']]>([
  ['2026-01', 'EXTENDED_MILK_COOLING'],
  ['2026-01', 'DRUG_EXPIRY'],
  ['2026-02', 'MILK_COOLING'],
])('%s can be finished though its record holds %s', (date, further) => {
  const types = getPreparedMonthConfig(checksConfig, month(date)).map(({ type }) => type);
  for (const status of ['COMPLETE', 'INCOMPLETE'] as const) {
    const held = stored(date, 'COMPLETE', ...types);
    held.content.checks.push({ type: further, status } as MhcCheck);
    const [{ checksCompleted, monthData, totalChecks }] = monthsOn(`${date}-20`, [held]);
    expect([checksCompleted, totalChecks]).toEqual([21, 21]);
    expect(monthData.content.checks.some(({ type }) => type === further)).toBe(true);
    const groups = groupsOf(checksConfig, monthData);
    expect(groups.every(({ checks, done }) => checks.length === done)).toBe(true);
  }
});

it('shows no month before the one in which access began', () => {
  const seen = (access?: number) =>
    monthsOn('2026-05-20', [], access).filter(({ displayState }) => displayState === 'display').length;
  expect([undefined, 0, NaN, farmTime('2026-04-15 10:00'), farmTime('2026-06-01')].map(seen)).toEqual([
    18, 18, 18, 2, 0,
  ]);
});

it('knows who has changed a month last, also before the server does', () => {
  const sent = { ...stored('2026-02', 'COMPLETE', 'LINERS', 'CLAWS'), lastUpdatedDate: 5, submittedUser: 7 };
  expect(lastChangedBy(sent)).toBe(7);
  expect(lastChangedBy({ ...sent, updatedLocally: true })).toBeUndefined();
  Object.assign(sent.content.checks[1], { lastUpdatedDate: 5, lastUpdatedUser: 8 });
  expect(lastChangedBy({ ...sent, updatedLocally: true })).toBe(8);
  const merged = { ...sent, lastUpdatedDate: dateOfSave(0, sent) };
  expect(lastChangedBy(merged)).toBe(8);
});

it('fills in what a month from elsewhere lacks', () => {
  const odd = stored('2026-02', 'COMPLETE', 'LINERS');
  const others = [{ type: 'EXTENDED_MILK_COOLING', vats: 'none', status: null }, { type: 'OF_TOMORROW' }];
  odd.content.checks.push(...(others as unknown as MhcCheck[]));
  const whole = wholeMonth(checksConfig, odd);
  const { checks } = whole.content;
  expect(checks).toHaveLength(23);
  expect(getChecksCompletedList(checksConfig, whole)).toEqual([checks[0]]);
  expect(checks[0]).toMatchObject({ '@c': '.PlantCheck', status: 'COMPLETE', comments: '', reason: '' });
  expect(checks[1]).toEqual(checksConfig.extendedMilkCoolingMonthData);
});

it('sorts a month’s checks into groups', () => {
  const groups = (date: string, ...done: MhcCheck['type'][]) =>
    groupsOf(checksConfig, wholeMonth(checksConfig, stored(date, 'COMPLETE', ...done))).map(
      ({ heading, done, checks }) => `${heading} ${done}/${checks.length}`,
    );
  expect(groups('2026-02', 'MILK_COOLING', 'VAT_WASH', 'CLAWS')).toEqual([
    'Plant Checks 1/13',
    'Temperature Checks 1/3',
    'General Cleanliness 0/5',
  ]);
  expect(groups('2026-03', 'DRUG_EXPIRY').at(-1)).toBe('Drug Expiry Check 1/1');
});

it('knows a check that failed among those that are done', () => {
  const month = wholeMonth(checksConfig, stored('2026-02', 'COMPLETE_WITH_ISSUES', 'CLAWS'));
  const done = groupsOf(checksConfig, month).flatMap(({ checks }) => checks.filter(({ isDone }) => isDone));
  expect(done).toMatchObject([{ type: 'CLAWS', hasFailed: true }]);
});
