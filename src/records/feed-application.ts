import { type Day } from '@/core/dates/time';

import { FarmRecord } from './feed-object-base';
import { type PaddockInFeedApplication, type ProductInFeedApplication } from './land/lines';
import { applicationMerging } from './merge/merged-applications';
import { recordKind } from './record-kind';
import { day, texts, unlessRemoved } from './normalise';

/** In the order of the day. */
export const feedingDurations = ['AM', 'PM', 'All Day'];

/** What a mob was fed on a day: a paddock, supplements, or both. */
export class FeedApplication extends FarmRecord {
  static readonly repeats = ['groupMobName', 'feedLocation', 'feedingDuration'] as const;

  /** The paddock that was grazed. */
  paddock: PaddockInFeedApplication | null = null;
  products: ProductInFeedApplication[] = [];

  // The form that records the feed fills these in.
  declare groupMobName: string;
  /** "Paddock", "Milking Shed", "Feed Pad" or "Animal Housing" */
  declare feedLocation: string;
  declare appliedDate: Day;
  /** One of `feedingDurations`. */
  declare feedingDuration: string;
  declare notes?: string;
}

export const feedKind = recordKind<FeedApplication>({
  modelName: 'QLApiFeedApplication',
  channel: 'TORV_FEED_APPLICATIONS',
  methodName: 'upsertFeedApplication',
  methodNameBatch: 'upsertFeedApplications',
  apiProperty: 'feedApplications',
  fallbacks: {
    groupMobName: '',
    feedLocation: '',
    appliedDate: day,
    feedingDuration: '',
    products: [{ active: unlessRemoved }],
    ...texts('notes'),
  },
  mergeRules: applicationMerging,
});
