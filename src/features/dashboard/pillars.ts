import { type PlainPage } from '@/navigation/page-names';

import { type PillarStatus } from './plx-display-info';

export interface Pillar {
  readonly title: string;
  readonly status: PillarStatus;
  readonly help: PlainPage;
  /** What stood in its place before the framework's current version. */
  readonly earlier: { readonly title: string; readonly help?: PlainPage };
}

/** The focus areas of the framework. Milk is judged month by month. */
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
