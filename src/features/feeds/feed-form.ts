/*
 * Defines the form for feed records and the checks on its answers. A new record starts from the
 * defaults, hasPlace and isFed tell whether it can be recorded, tidy clears a paddock that no
 * longer applies, and apply stores the record with its product lines. Apart from that,
 * grazedTooEarly compares the grazing with earlier sprays and gives a warning text, which does not
 * affect the other checks.
 */
import { type FormDefinition } from '@/components/record-form/form-definition';
import { type FormCounts } from '@/components/record-form/form-counts';
import { afternoonOf, isAfternoon, morningOf } from '@/core/dates/time';
import { type AgrichemicalApplicationV2 } from '@/records/agrichemical-application';
import { FeedApplication } from '@/records/feed-application';
import { putWithLines } from '@/records/land/kept-lines';
import { areMeasured, isMeasured } from '@/records/land/product-lines';
import { clearByText, withheldPaddocks } from '@/records/land/withholding';
import { type Paddock } from '@/records/paddock';

import { removeFeed } from './feed-records';
import { feedApplications } from './screens';

export const feedForm = {
  of: feedApplications,
  create: (farmId) => new FeedApplication(farmId),
  fieldNames: [
    'feedLocation',
    'paddock',
    'groupMobName',
    'appliedDate',
    'feedingDuration',
    'products',
    'notes',
  ],
  defaults: ({ time, today }) => ({
    appliedDate: today,
    feedingDuration: isAfternoon(time) ? 'PM' : 'AM',
    products: [],
  }),
  apply: putWithLines,
  // Changes the record to be saved, not the answers in the form. The paddock line is kept as
  // inactive instead of being set to null, so that it still has its externalGUID when it is merged
  // with the stored one.
  tidy(record) {
    const { feedLocation, paddock } = record;
    // The form keeps the paddock, in case the user switches back.
    if (!paddock || feedLocation === 'Paddock') return;
    const nowhere = { paddockExternalGUID: null, areaType: null, areaGrazed: null };
    record.paddock = { ...paddock, ...nowhere, active: false };
  },
  removal: removeFeed,
} satisfies FormDefinition<FeedApplication>;

export const feedCounts = (isNew: boolean): FormCounts => ({
  screen: (step) => `${isNew ? 'AddFeed' : 'EditFeed'}_${step}`,
});

/**
 * A paddock line that was taken back is inactive and does not count as a place.
 */
export function hasPlace({ feedLocation, paddock }: Partial<FeedApplication>): boolean {
  return feedLocation === 'Paddock' ? !!paddock?.active : !!feedLocation;
}

/**
 * A product line without a proper amount fails at each location. With no lines at all, a mob in a
 * paddock passes and a mob at the Milking Shed does not.
 */
export function isFed(feed: Partial<FeedApplication>): boolean {
  const { feedLocation, groupMobName, feedingDuration, products = [] } = feed;
  if (!groupMobName?.trim() || !feedingDuration || !areMeasured(products)) return false;
  return feedLocation === 'Paddock' || products.some(isMeasured);
}

/** "Clear By: Sat 16 Jan 2027 AM" if stock may not graze there yet on that day. */
export function grazedTooEarly(
  { feedLocation, paddock, appliedDate, feedingDuration }: Partial<FeedApplication>,
  sprays: readonly AgrichemicalApplicationV2[],
  paddocks: readonly Paddock[],
): string {
  if (feedLocation !== 'Paddock' || !paddock?.active || !appliedDate) return '';
  // The half of the day to leave out. "All Day" and a missing duration find nothing here, so both
  // halves are checked.
  const otherHalf = { AM: 'PM', PM: 'AM' }[feedingDuration ?? ''];
  const grazed = [morningOf(appliedDate), afternoonOf(appliedDate)].filter(
    (halfDay) => (isAfternoon(halfDay) ? 'PM' : 'AM') !== otherHalf,
  );
  const clearDates = grazed.flatMap((halfDay) => {
    // A spray later than this half day cannot withhold it: with a spray on 6 June PM, grazing on 6
    // June AM gives no warning.
    const sprayed = sprays.filter((spray) => spray.appliedDate <= halfDay);
    // A half day on which the paddock is not withheld adds no date.
    return withheldPaddocks(sprayed, paddocks, { halfDay }).get(paddock.paddockExternalGUID) ?? [];
  });
  // Morning comes before afternoon in the list, so the last date belongs to the later half day
  // that is withheld.
  return clearDates.length ? clearByText(clearDates.at(-1)!) : '';
}
