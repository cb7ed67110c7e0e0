import { sortedBy, type SortKey } from '@/core/lists/sorted-by';
import { feedingDurations } from '@/records/feed-application';
import { type PaddockSummary } from '@/features/land/paddock-summaries';

export interface PaddockSortPreferences {
  readonly sortType: 'paddock-name' | 'last-grazed';
  readonly ascending: boolean;
}

/** `summaries` are sorted by name. */
export function getSortedPaddockSummaries(
  summaries: readonly PaddockSummary[],
  { sortType, ascending }: PaddockSortPreferences,
): PaddockSummary[] {
  const sorted = sortedBy(summaries, (summary) => (sortType === 'last-grazed' ? lastGrazed(summary) : []));
  return ascending ? sorted : sorted.reverse();
}

/** Latest first, and never grazed last. */
function lastGrazed({ lastFeedApplication: last }: PaddockSummary): SortKey[] {
  return last ? [-last.appliedDate, -feedingDurations.indexOf(last.feedingDuration)] : [Infinity];
}
