/*
 * Describes to the record form how a feed record is created, asked for, completed, stored and
 * removed. The form starts from the defaults, hasPlace and isFed tell whether the answers so far
 * are enough, and complete adjusts the record before put stores it with its product lines.
 */
import { type EnteredKind } from '@/components/record-form/entered-record';
import { type FormCounts } from '@/components/record-form/form-counts';
import { isAfternoon } from '@/core/dates/time';
import { FeedApplication } from '@/records/feed-application';
import { putWithLines } from '@/records/land/kept-lines';
import { areMeasured, isMeasured } from '@/records/land/product-lines';

import { removeFeed } from './feed-records';
import { feedApplications } from './subjects';

export const feedEntry = {
  of: feedApplications,
  create: (farmId) => new FeedApplication(farmId),
  asks: ['feedLocation', 'paddock', 'groupMobName', 'appliedDate', 'feedingDuration', 'products', 'notes'],
  defaults: ({ time, today }) => ({
    appliedDate: today,
    feedingDuration: isAfternoon(time) ? 'PM' : 'AM',
    products: [],
  }),
  put: putWithLines,
  // Changes the record it is given. For a mob at the Feed Pad the paddock line stays, with its own
  // identity, but becomes inactive and loses its paddock and area, so the change can be merged
  // with what is stored.
  complete(record) {
    const { feedLocation, paddock } = record;
    // The form keeps the paddock, in case the mob is there after all.
    if (!paddock || feedLocation === 'Paddock') return;
    const nowhere = { paddockExternalGUID: null, areaType: null, areaGrazed: null };
    record.paddock = { ...paddock, ...nowhere, active: false };
  },
  removal: removeFeed,
} satisfies EnteredKind<FeedApplication>;

export const feedCounts = (isNew: boolean): FormCounts => ({
  screen: (step) => `${isNew ? 'AddFeed' : 'EditFeed'}_${step}`,
});

/**
 * A paddock counts only while its line is active; elsewhere the name of the location is enough.
 */
export function hasPlace({ feedLocation, paddock }: Partial<FeedApplication>): boolean {
  return feedLocation === 'Paddock' ? !!paddock?.active : !!feedLocation;
}

/**
 * Grazing needs no product, but other locations need at least one measured product. A mob name of
 * spaces counts as none.
 */
export function isFed(feed: Partial<FeedApplication>): boolean {
  const { feedLocation, groupMobName, feedingDuration, products = [] } = feed;
  if (!groupMobName?.trim() || !feedingDuration || !areMeasured(products)) return false;
  return feedLocation === 'Paddock' || products.some(isMeasured);
}
