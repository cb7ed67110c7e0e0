/*
 * Checks the functions that turn a farm's raw milk figures into rows, month summaries and ratios,
 * and the merging of updates. Each test passes its own moment as `now`, so the results don't
 * depend on the day of the run. The cases sit around midnight and the first of June, where the
 * days move on and a new season begins.
 */
import { nowAt } from '@/core/dates/time';
import { farmTime } from '@/testing/farm-time';

import { fatToProtein, milkMonths, type MpqFarmData, recentMilk, updatedMilkFigures } from './milk-figures';

const nowIs = (text: string) => nowAt(farmTime(text));
const times = (map?: object | null) => Object.keys(map ?? {}).map(Number);

describe('The milk of the last days', () => {
  // Has a zero, a fraction to round, a level and days without some measures. A zero has to stay a
  // figure here, while an absent measure becomes "...".
  const days: MpqFarmData['days'] = {
    [farmTime('2024-05-30')]: {
      litres: { thisSeason: 0 },
      fei: { thisSeason: 12.345, thisSeasonLevel: 'G' },
    },
    [farmTime('2024-05-31')]: { litres: { thisSeason: 12345.5 }, fei: { thisSeason: 0 } },
    [farmTime('2024-06-01')]: { litres: { thisSeason: 980 } },
  };
  // Flattens each row to one string, such as "Litres | 30 May 0 | Yesterday 12,346 | Today 980",
  // with the level straight after the value.
  const read = (time: string) =>
    recentMilk({ days }, nowIs(time)).map(({ title, columns }) =>
      [title, ...columns.map(({ label, value, level = '' }) => `${label} ${value}${level}`)].join(' | '),
    );

  it.each([
    [
      '2024-05-31 23:59',
      '29 May ... | Yesterday 0 | Today 12,346',
      '29 May ... | Yesterday 12.35G | Today 0.00',
    ],
    [
      '2024-06-01 00:00',
      '30 May 0 | Yesterday 12,346 | Today 980',
      '30 May 12.35G | Yesterday 0.00 | Today ...',
    ],
    ['2024-06-04 12:00', '2 Jun ... | Yesterday ... | Today ...', '2 Jun ... | Yesterday ... | Today ...'],
  ])('moves on at midnight: %s', (time, litres, fei) => {
    // Rows come in the order litres, kgms, scc, fei, so these two cover both no decimals and two.
    const [first, , , last] = read(time);
    expect([first, last]).toEqual([`Litres | ${litres}`, `FEI Average | ${fei}`]);
  });
});

describe('The months of milk', () => {
  const june = farmTime('2024-06-01');
  // A target percentage of 105 means 5 above target. For months, unlike days, a zero amount counts
  // as missing, and a zero target gives no comparison.
  const months: MpqFarmData['months'] = {
    [june]: {
      kgms: { thisSeason: 1234.4, percentageChange: -3.6 },
      kgmsTarget: { thisSeason: 1200, percentage: 105 },
      kgmsSeasonToDateData: { kgms: { thisSeason: 0 }, kgmsTarget: { thisSeason: 5 } },
      fat2protein: { thisSeason: 1.3 },
    },
    [farmTime('2024-07-01')]: { kgmsTarget: { thisSeason: 0, percentage: 0 } },
  };

  it('compare with last season and the target', () => {
    const listed = milkMonths({ months }, nowIs('2024-07-01 00:00'));
    const nothing = { valueString: '...' };
    // `toEqual` ignores properties that are undefined, so `nothing` also matches summaries whose
    // comparisons are undefined.
    expect(listed.slice(-3)).toEqual([
      { timestamp: farmTime('2024-05-01'), monthData: nothing, seasonToDate: nothing },
      {
        timestamp: june,
        monthData: { valueString: '1,234', againstLastSeason: -3.6, againstTarget: 5 },
        seasonToDate: nothing,
      },
      { timestamp: farmTime('2024-07-01'), monthData: nothing, seasonToDate: nothing },
    ]);
  });

  it.each<MpqFarmData['months']>([
    null,
    { [june]: null },
    { [june]: { kgms: null, kgmsTarget: null, kgmsSeasonToDateData: null, fat2protein: null } },
    {
      [june]: {
        kgms: { thisSeason: null, percentageChange: null },
        kgmsTarget: { thisSeason: 5, percentage: null },
        kgmsSeasonToDateData: { kgms: null, kgmsTarget: null },
        fat2protein: { thisSeason: null },
      },
    },
  ])('are listed where the server sends null: %j', (months) => {
    const [latest] = milkMonths({ months }, nowIs('2024-06-01 00:00')).slice(-1);
    const nothing = { valueString: '...' };
    expect(latest).toEqual({ timestamp: june, monthData: nothing, seasonToDate: nothing });
    // Null months give an empty map, but a month that is itself null keeps its key and gets "...".
    expect([...fatToProtein({ months }).values()]).toEqual(months ? ['...'] : []);
  });

  it('have their part of fat to protein', () => {
    expect([...fatToProtein({ months }).values()]).toEqual(['1.30', '...']);
  });
});

// One minute moves both limits: the first day kept goes from 29 to 30 May, and the first month
// from June 2022 to June 2023.
it.each([
  ['2024-05-31 23:59', ['2024-05-29', '2024-06-01'], ['2022-06-01', '2023-06-01']],
  ['2024-06-01 00:00', ['2024-06-01'], ['2023-06-01']],
])('An update drops what is too old on %s', (time, days, months) => {
  const stored = {
    days: { [farmTime('2024-05-28')]: {}, [farmTime('2024-05-29')]: {} },
    months: { [farmTime('2022-05-01')]: {}, [farmTime('2022-06-01')]: {} },
  };
  const received = { days: { [farmTime('2024-06-01')]: {} }, months: { [farmTime('2023-06-01')]: {} } };
  const figures = updatedMilkFigures(stored, received, nowIs(time));
  expect(times(figures.days)).toEqual(days.map((day) => farmTime(day)));
  expect(times(figures.months)).toEqual(months.map((month) => farmTime(month)));
  // A null update adds nothing, and dropping old entries again at the same moment changes nothing.
  expect(updatedMilkFigures(figures, null, nowIs(time))).toEqual(figures);
});
