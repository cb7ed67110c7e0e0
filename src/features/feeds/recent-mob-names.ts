/*
 * Gathers mob names from feed records and treatments, keeps those from the period, and returns
 * each once in natural order.
 */
import { addMonths, type Moment, monthOf, type Now } from '@/core/dates/time';
import { inNaturalOrder } from '@/core/lists/natural-order';
import { type AnyRecord } from '@/records/feed-object-base';

export interface FedMob extends AnyRecord {
  groupMobName?: string | null;
  appliedDate?: Moment;
}

export interface TreatedMob extends AnyRecord {
  mobName?: string | null;
  treatmentStartDate?: Moment;
}

/** 14 November 2019. Earlier feed records have no mob names. */
const firstFeedWithMob = 1573689600000;

/** Names of mobs in records since the start of this month a year ago. */
export function recentMobNames(
  feeds: readonly FedMob[],
  treatments: readonly TreatedMob[],
  now: Now,
): string[] {
  // On 31 March 2027 this gives 1 March 2026, so the period is between twelve and thirteen months
  // long.
  const start = monthOf(addMonths(now.time, -12));
  // The first moment itself counts; a record without a date does not.
  const isSince = (first: Moment, date: Moment | undefined) => date !== undefined && date >= first;
  const fed = feeds.filter(({ appliedDate }) => isSince(Math.max(start, firstFeedWithMob), appliedDate));
  const treated = treatments.filter(({ treatmentStartDate }) => isSince(start, treatmentStartDate));
  const names = [...fed.map(({ groupMobName }) => groupMobName), ...treated.map(({ mobName }) => mobName)];
  // Trims before the Set, so that "heifers " and "heifers" become one name. Missing and blank
  // names go last.
  return inNaturalOrder([...new Set(names.map((name) => name?.trim()))].filter((name) => !!name) as string[]);
}
