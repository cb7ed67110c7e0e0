/*
 * Checks which seasons and months `plxDisplayInfo` finds at a given time, what it makes of a
 * month's milk results, and what `standingIn` says of a pillar. The helpers build data in the
 * server's form from short texts in farm time. Every case passes its own time, so the results
 * don't depend on the day the tests run.
 */
import { nowAt } from '@/core/dates/time';
import { farmTime } from '@/testing/farm-time';

import { pillars, standingIn } from './pillars';
import { plxDisplayInfo, type PlxMonthReward, type PlxSeasonData } from './plx-display-info';

/**
 * Takes a year with a month, such as '2024-06'.
 */
const month = (name: string) => farmTime(`${name}-01`);
const nowIs = (text: string) => nowAt(farmTime(text));

/** A season's results by month: `season('2023', 'Completed', { '06': 'Achieved' })` */
function season(year: string, animalStatus: string, results: Record<string, string> = {}): PlxSeasonData {
  const rewardDetails = Object.entries(results).map(([name, overallResult]) => {
    // A season runs from June to May, so '05' in the season of 2023 becomes May 2024.
    const inYear = Number(name) < 6 ? `${Number(year) + 1}` : year;
    return [month(`${inYear}-${name}`), { overallResult }];
  });
  return {
    seasonStartDate: month(`${year}-06`),
    animalStatus,
    rewardDetails: Object.fromEntries(rewardDetails) as Record<string, PlxMonthReward>,
  };
}

const before = { thisSeason: season('2023', 'Completed'), lastSeason: season('2022', 'Plan') };
/**
 * The season that was `thisSeason` before the server's change is `lastSeason` after it.
 */
const after = { thisSeason: season('2024', 'To be Completed'), lastSeason: before.thisSeason };

// The server starts a new season some days later than the farms.
it.each([
  ['2024-05-31 23:59', before, 'Completed', 'Plan', 24],
  ['2024-06-01 00:00', before, undefined, 'Completed', 13],
  ['2024-06-05 07:00', before, undefined, 'Completed', 13],
  ['2024-06-05 07:00', after, 'To be Completed', 'Completed', 13],
  ['2025-05-31 23:59', after, 'To be Completed', 'Completed', 24],
  ['2025-06-01 00:00', after, undefined, 'To be Completed', 13],
  ['2026-07-01 00:00', after, undefined, undefined, 14],
  ['2026-07-01 00:00', {}, undefined, undefined, 14],
])('knows this season and the last on %s', (time, farm, thisSeason, lastSeason, months) => {
  const info = plxDisplayInfo(farm, nowIs(time));
  // On 5 June 2024 with `before`, the server's `thisSeason` has to turn up as last season, and
  // this season has no status until the new data arrives.
  expect([info.thisSeason.animalStatus, info.lastSeason.animalStatus]).toEqual([thisSeason, lastSeason]);
  // Last season's twelve months and those of this season so far: 12 + 12 on 31 May, 12 + 1 in
  // June, 12 + 2 in July. The count doesn't depend on the farm's data, as the empty farm shows.
  expect(info.allMonths.size).toBe(months);
});

it('tells the results of a season up to each month', () => {
  // August is left out, so it has to be filled in as 'No Supply' between July and September.
  const results = { '06': 'Achieved', '07': 'Not Achieved', '09': 'Pending Achieved' };
  const farm = {
    thisSeason: season('2024', '', results),
    lastSeason: season('2023', '', { '05': 'Achieved' }),
  };
  const { allMonths } = plxDisplayInfo(farm, nowIs('2024-10-31 12:00'));
  const statuses = (name: string) => allMonths.get(month(name))?.statuses;
  const untilSeptember = ['Achieved', 'Not Achieved', 'No Supply', 'Pending Achieved'];
  expect(statuses('2024-06')).toEqual(['Achieved']);
  expect(statuses('2024-09')).toEqual(untilSeptember);
  // The latest result is September's, so October adds nothing to the list.
  expect(statuses('2024-10')).toEqual(untilSeptember);
  // The only result is that of May, the last month of its season, so eleven months without supply
  // come before it.
  expect(statuses('2024-05')).toHaveLength(12);
  // November hasn't begun on 31 October, so the map has no entry for it.
  expect(statuses('2024-11')).toBeUndefined();
  expect(allMonths.get(month('2024-06'))?.excellenceAchieved).toBe(true);
  // A month without results still has an entry, with placeholders for its figures.
  expect(allMonths.get(month('2024-10'))).toMatchObject({ scc: '...', numberOfDaysSupply: 0 });
});

it.each([
  [0, '0', 'Grades'],
  [1, 'Yes', 'Grade'],
  [3, 'Yes', 'Grades'],
  [undefined, '...', 'Grades'],
])('says of %s grades: %s %s', (numGrades, numberOfGrades, numberOfGradesLabel) => {
  const rewardDetails = {
    [month('2024-06')]: { overallResult: 'Achieved', scc: 0, feiGrade: 'A', numGrades },
  };
  const thisSeason = { seasonStartDate: month('2024-06'), rewardDetails };
  const { allMonths } = plxDisplayInfo({ thisSeason }, nowIs('2024-06-01 00:00'));
  // An `scc` of 0 reads as missing, whereas 0 grades is a result of its own and differs from
  // `undefined`.
  const shown = { scc: '...', fei: 'A', numberOfGrades, numberOfGradesLabel };
  expect(allMonths.get(month('2024-06'))).toMatchObject(shown);
});

it.each([
  ['2024-06-03 07:00', '2024-06-01', undefined],
  ['2024-06-03 07:00', '2024-05-01', { pillarStatus: 'Completed', page: 'AnimalsPillarHelpMqfPage' }],
  ['2024-05-31 23:59', '2024-05-01', { pillarStatus: 'Completed', page: 'AnimalsPillarHelpMqfPage' }],
  ['2024-05-31 23:59', '2021-06-01', { pillarStatus: 'Plan', page: 'AnimalsPillarHelpMqfPage' }],
  [
    '2024-05-31 23:59',
    '2021-05-31 23:59',
    { title: 'Animal Welfare Plan', isDialTicked: true, page: 'AnimalsPillarHelpPage' },
  ],
])('says on %s how far the animals were on %s', (time, on, standing) => {
  const now = nowIs(time);
  // The first case has no standing because `before` lacks the season from June 2024. The last is a
  // minute before the season of 2021, so it gets the earlier title, and 'Plan' counts as met
  // there.
  expect(standingIn(farmTime(on), pillars.animals, plxDisplayInfo(before, now), now)).toEqual(standing);
});
