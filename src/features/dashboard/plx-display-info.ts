import { monthsSinceLastSeason, seasonOf, seasonStart } from '@/core/dates/seasons';
import { addMonths, type Day, type Moment, type Now } from '@/core/dates/time';

import { missing } from './milk-figures';

/** A farm's progress in the co-operative's framework, as the server sends it. */
export interface PlxFarmData {
  thisSeason?: PlxSeasonData;
  lastSeason?: PlxSeasonData;
}

export interface PlxSeasonData extends Partial<Record<PillarStatus, string>> {
  seasonStartDate: Moment;
  /** Milk results, keyed by the start of the month. */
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

/** The current version of the framework applies from this season on. */
export function isMqfEnabled(time: Moment): boolean {
  return time >= seasonStart(2021);
}

/** The statuses that counted as met before the framework's current version. */
const metWith = {
  coopStatus: ['Engaged'],
  environmentStatus: ['Not Verified', 'Verified'],
  animalStatus: ['Plan'],
  peopleStatus: ['Plan'],
};

export type PillarStatus = keyof typeof metWith;

/** Statuses are shown as the server sends them. */
export type PlxSeasonDisplayData = Partial<Record<PillarStatus, string>>;

export function isTicked(pillar: PillarStatus, season: PlxSeasonDisplayData): boolean {
  return metWith[pillar].includes(season[pillar] ?? '');
}

export interface PlxDisplayInfo {
  readonly thisSeason: PlxSeasonDisplayData;
  readonly lastSeason: PlxSeasonDisplayData;
  /** For each month of the two seasons, keyed by its start. */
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
  /** The results of the season's months from June to this one. */
  readonly statuses: readonly string[];
}

/** Finds the seasons by their start: in early June, the server may still send last season as `thisSeason`. */
export function plxDisplayInfo({ thisSeason, lastSeason }: PlxFarmData, now: Now): PlxDisplayInfo {
  const startingOn = (start: Day): Partial<PlxSeasonData> =>
    [lastSeason, thisSeason].find((season) => season?.seasonStartDate === start) ?? {};
  const months = monthsSinceLastSeason(now.time);
  return {
    thisSeason: startingOn(seasonOf(now.time)),
    lastSeason: startingOn(months[0]),
    /** A getter, since no screen shows the months yet. */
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

/** Months that are missing between others had no supply. Those after the latest are still to come. */
function statusesUntil(month: Day, { seasonStartDate, rewardDetails }: Partial<PlxSeasonData>): string[] {
  if (!seasonStartDate || !rewardDetails) return [];
  const latest = Math.max(...Object.keys(rewardDetails).map(Number));
  const statuses: string[] = [];
  for (let start = seasonStartDate; start <= Math.min(month, latest); start = addMonths(start, 1)) {
    statuses.push(rewardDetails[start]?.overallResult ?? 'No Supply');
  }
  return statuses;
}
