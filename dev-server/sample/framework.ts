/*
 * Produces, for a few farms, the framework statuses of this season and the last together with
 * monthly milk rewards. Statuses come from a fixed table, while the milk figures are drawn by
 * chance for a farm and month. The calendar settles which month the current season starts in, and
 * all other months are counted from there. A season without statuses stays undefined.
 */
import type { PlxMonthReward, PlxSeasonData } from '../../src/features/dashboard/plx-display-info.ts';
import type { Calendar } from './calendar.ts';
import { Chance } from './chance.ts';
import type { SubjectSample } from './sample.ts';

type Statuses = [coop: string, environment: string, animals: string, people: string];

/** For this season and the last. Other farms have no data. */
const farms: Record<number, (Statuses | undefined)[]> = {
  10234: [
    ['To be Completed', 'Pending Verification', 'Completed', 'Verified Incomplete'],
    ['Completed', 'Completed', 'Completed', 'Completed'],
  ],
  10871: [['', 'Completed', 'Under Appeal', 'To be Completed']],
  11406: [undefined, ['Completed', 'Verified Incomplete', 'Completed', 'Completed']],
  20518: [
    ['Completed', 'To be Completed', 'Pending Verification', 'Completed'],
    ['Completed', 'Completed', 'Completed', 'Completed'],
  ],
};

/** How far each farm is in the co-operative's framework. The server starts a new season a week after the farms. */
export function framework({ day, month, monthOfSeason }: Calendar): SubjectSample {
  // True while the day a week ago still lies before the season's start. On 3 June it does, so the
  // season that began twelve months earlier still counts as this one; from 8 June on the new one
  // does.
  const isLate = day(-7) < month(-monthOfSeason);
  const firstMonth = isLate ? -12 - monthOfSeason : -monthOfSeason;

  const season = (farm: string, first: number, statuses?: Statuses): PlxSeasonData | undefined => {
    if (!statuses) return undefined;
    const [coopStatus, environmentStatus, animalStatus, peopleStatus] = statuses;
    // Months still to come are dropped. With a season that began three months ago this leaves -3
    // to 0; rewards then cover -2, -1 and 0, of which -1 and 0 are pending.
    const months = Array.from({ length: 12 }, (_, place) => first + place).filter((from) => from <= 0);
    return {
      seasonStartDate: month(first),
      coopStatus,
      environmentStatus,
      animalStatus,
      peopleStatus,
      rewardDetails: Object.fromEntries(
        months
          // The herd is dry in June.
          .filter((from) => from !== first)
          .map((from) => [month(from), milkOf(`${farm} ${month(from)}`, from > -2)]),
      ),
    };
  };
  // A farm with one entry, such as 10871, has undefined as its last season.
  const data = Object.entries(farms).map(([farm, [thisSeason, lastSeason]]) => [
    farm,
    {
      thisSeason: season(farm, firstMonth, thisSeason),
      lastSeason: season(farm, firstMonth - 12, lastSeason),
    },
  ]);
  return { farmData: { PLX_DATA: Object.fromEntries(data) } };
}

function milkOf(month: string, isPending: boolean): PlxMonthReward {
  const chance = new Chance(`framework ${month}`);
  const [scc, fei, numGrades] = [
    chance.between(120, 210),
    chance.between(50, 85) / 10,
    chance.oneOf([0, 0, 0, 1, 2]),
  ];
  // Limits are exclusive: an scc of 189 passes and 190 doesn't, nor does a fei of 8. One grade is
  // enough to miss the third goal, and the result needs all three.
  const achieved = { sccAchieved: scc < 190, feiAchieved: fei < 8, gradesAchieved: !numGrades };
  const result = Object.values(achieved).every(Boolean) ? 'Achieved' : 'Not Achieved';
  return {
    overallResult: isPending ? `Pending ${result}` : result,
    scc,
    feiGrade: fei,
    numGrades,
    numDaysSupplied: chance.between(24, 30),
    ...achieved,
  };
}
