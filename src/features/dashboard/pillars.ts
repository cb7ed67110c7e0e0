/*
 * Describes four pillars, each in a current and an earlier form, and works out what a pillar's
 * header shows for a month. `standingIn` takes the season from the display info, reads the
 * pillar's status from it, and gives back either the status with its help page or, before the
 * current version, a title with a tick. The fields of its result have the names of the pillar
 * header's inputs.
 */
import { seasonOf } from '@/core/dates/seasons';
import { type Moment, type Now } from '@/core/dates/time';
import { type PlainPage } from '@/navigation/page-names';

import { isMqfEnabled, isTicked, type PillarStatus, type PlxDisplayInfo } from './plx-display-info';

export interface Pillar {
  readonly title: string;
  readonly status: PillarStatus;
  readonly help: PlainPage;
  /** Before the framework's current version. */
  readonly earlier: { readonly title: string; readonly help?: PlainPage };
}

/** The focus areas of the framework, without milk, which is judged month by month. */
export const pillars = {
  coop: {
    title: 'Co-operative and Prosperity',
    status: 'coopStatus',
    help: 'CoopPillarHelpMqfPage',
    earlier: { title: 'Co-operative & Prosperity', help: 'CoopPillarHelpPage' },
  },
  environment: {
    title: 'Environment',
    status: 'environmentStatus',
    help: 'EnvironmentPlanMqfPage',
    earlier: { title: 'Farm Environment Plan', help: 'EnvironmentPlanPage' },
  },
  animals: {
    title: 'Animals',
    status: 'animalStatus',
    help: 'AnimalsPillarHelpMqfPage',
    earlier: { title: 'Animal Welfare Plan', help: 'AnimalsPillarHelpPage' },
  },
  people: {
    title: 'People and Community',
    status: 'peopleStatus',
    help: 'PeoplePillarHelpMqfPage',
    earlier: { title: 'Health & Safety Plan' },
  },
} as const satisfies Record<string, Pillar>;

/** The header of a pillar. */
export interface PillarStanding {
  /**
   * Only set for the earlier version; `standingIn` leaves it out for later months.
   */
  readonly title?: string;
  readonly pillarStatus?: string;
  /**
   * Stays `undefined` from the 2021 season on, which makes the header show a status icon instead
   * of the dial.
   */
  readonly isDialTicked?: boolean;
  readonly page?: PlainPage;
}

/** The status in the season of `month`; `undefined` if that season has none. */
export function standingIn(
  month: Moment,
  pillar: Pillar,
  { thisSeason, lastSeason }: PlxDisplayInfo,
  now: Now,
): PillarStanding | undefined {
  // Every month before this season's start reads last season, however old it is. On 31 May 2024
  // this season is the one from June 2023, so June 2021 gets the status of the season from June
  // 2022.
  const season = month < seasonOf(now.time) ? lastSeason : thisSeason;
  const pillarStatus = season[pillar.status];
  if (isMqfEnabled(month)) return pillarStatus ? { pillarStatus, page: pillar.help } : undefined;
  const { title, help } = pillar.earlier;
  return { title, isDialTicked: isTicked(pillar.status, season), page: help };
}
