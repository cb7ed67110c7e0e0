import { monthsSinceLastSeason, seasonOf, seasonStart } from '@/core/dates/seasons';
import { addMonths, type Day, type Moment, type Now } from '@/core/dates/time';

import { missing } from './milk-figures';

/** How far a farm is in the co-operative's framework, as the server sends it. */
export interface PlxFarmData {
  thisSeason?: PlxSeasonData;
  lastSeason?: PlxSeasonData;
}

export interface PlxSeasonData extends Partial<Record<PillarStatus, string>> {
  seasonStartDate: Moment;
  /** The milk results by the start of their month. */
  rewardDetails?: Readonly<Record<string, PlxMonthReward>>;
}

export interface PlxMonthReward {
  overallResult: string;
  scc?: number | string;
  feiGrade?: number | string;
  numGrades?: number;
  numDaysSupplied?: number;
  sccAchieved?: boolean;
  feiAchieved?: boolean;
  gradesAchieved?: boolean;
}

/** The framework has had its current version since this season. */
export function isMqfEnabled(time: Moment): boolean {
  return time >= seasonStart(2021);
}

/** With which statuses the framework counted each pillar as met before its current version. */
const metWith = {
  coopStatus: ['Engaged'],
  environmentStatus: ['Not Verified', 'Verified'],
  animalStatus: ['Plan'],
  peopleStatus: ['Plan'],
};

export type PillarStatus = keyof typeof metWith;

/** The statuses are shown as the server sends them. */
export type PlxSeasonDisplayData = Partial<Record<PillarStatus, string>>;

export function isTicked(pillar: PillarStatus, season: PlxSeasonDisplayData): boolean {
  return metWith[pillar].includes(season[pillar] ?? '');
}

export interface PlxDisplayInfo {
  readonly thisSeason: PlxSeasonDisplayData;
  readonly lastSeason: PlxSeasonDisplayData;
  /** By the start of each month of the two seasons. */
  readonly allMonths: ReadonlyMap<Moment, PlxMonthDetail>;
}

/** A month of the milk pillar. */
export interface PlxMonthDetail {
  readonly scc: string;
  readonly fei: string;
  readonly numberOfGrades: string;
  readonly numberOfGradesLabel: 'Grade' | 'Grades';
  readonly numberOfDaysSupply: number;
  readonly excellenceAchieved: boolean;
  readonly sccAchieved?: boolean;
  readonly feiAchieved?: boolean;
  readonly gradesAchieved?: boolean;
  /** The results of the season's months up to this one, from June on. */
  readonly statuses: readonly string[];
}

/** In the first days of June the server may still tell of the seasons as they were in May. */
export function plxDisplayInfo({ thisSeason, lastSeason }: PlxFarmData, now: Now): PlxDisplayInfo {
  const startingOn = (start: Day): Partial<PlxSeasonData> =>
    [lastSeason, thisSeason].find((season) => season?.seasonStartDate === start) ?? {};
  const months = monthsSinceLastSeason(now.time);
  return {
    thisSeason: startingOn(seasonOf(now.time)),
    lastSeason: startingOn(months[0]),
    /** No screen shows them yet: worked out when one does. */
    get allMonths() {
      return new Map(months.map((month) => [month, monthDetail(startingOn(seasonOf(month)), month)]));
    },
  };
}

function monthDetail(season: Partial<PlxSeasonData>, month: Day): PlxMonthDetail {
  const { scc, feiGrade, numGrades, numDaysSupplied, overallResult, ...achieved } =
    season.rewardDetails?.[month] ?? ({} as Partial<PlxMonthReward>);
  return {
    ...achieved,
    scc: String(scc || missing),
    fei: String(feiGrade || missing),
    numberOfGrades: typeof numGrades !== 'number' ? missing : numGrades ? 'Yes' : '0',
    numberOfGradesLabel: numGrades === 1 ? 'Grade' : 'Grades',
    numberOfDaysSupply: numDaysSupplied ?? 0,
    excellenceAchieved: overallResult === 'Achieved',
    statuses: statusesUntil(month, season),
  };
}

/** A month that the server passes over between others had no supply. Those after the last are still to come. */
function statusesUntil(month: Day, { seasonStartDate, rewardDetails }: Partial<PlxSeasonData>): string[] {
  if (!seasonStartDate || !rewardDetails) return [];
  const latest = Math.max(...Object.keys(rewardDetails).map(Number));
  const statuses: string[] = [];
  for (let start = seasonStartDate; start <= Math.min(month, latest); start = addMonths(start, 1)) {
    statuses.push(rewardDetails[start]?.overallResult ?? 'No Supply');
  }
  return statuses;
}
