/*
 * Turns loaded records into the dated entries and the dials of the past week. The entries are
 * gathered row by row and stay with their row, since both results are built from them: flattened
 * and sorted by date for the list, and counted per row for a dial that has no `show` of its own.
 * `timeAgo` stands apart from this path and only puts the age of a date into words.
 */
import { addDays, type Moment, type Now } from '@/core/dates/time';
import { sortedBy } from '@/core/lists/sorted-by';
import { split } from '@/core/lists/split';
import { type WayTo } from '@/navigation/way-to';
import { isImported, providerName } from '@/records/external-provider';

import { type LoadedRow, type TimelineDial } from './diary-kind';

/** Changes of the last seven days. */
export interface TimelineInfo {
  /** Latest first. */
  readonly timelineEntries: readonly TimelineEntry[];
  readonly timelineDials: readonly TimelineDial[];
}

export interface TimelineEntry {
  readonly date: Moment;
  readonly title: string;
  /** A user's name, or the system that the record was imported from. */
  readonly changedBy: string;
  readonly isImported: boolean;
  readonly status: string;
  readonly opens: WayTo;
}

type NameOfUser = (id: number) => string;
type RowWithEntries = LoadedRow & { readonly entries: readonly TimelineEntry[] };

export function timelineOf(rows: readonly LoadedRow[], nameOfUser: NameOfUser, now: Now): TimelineInfo {
  const changed = rows.map((loaded) => ({ ...loaded, entries: entriesOf(loaded, nameOfUser, now) }));
  const entries = changed.flatMap(({ entries }) => entries);
  return {
    timelineEntries: sortedBy(entries, ({ date }) => [-date]),
    timelineDials: dialsOf(changed, now),
  };
}

function entriesOf({ row, records, farm }: LoadedRow, nameOfUser: NameOfUser, now: Now): TimelineEntry[] {
  const { of, timeline } = row;
  // A row needs both: `timeline` for the texts and `of` for the page to open. Without them it has
  // no entries, but it stays among the rows, so its dial can still appear.
  if (!of || !timeline) return [];
  const start = addDays(now.today, -7);
  return records.flatMap((record) => {
    const { lastUpdatedDate: date, lastUpdatedUser: user } = record;
    // A change exactly at the start still counts; a record without a date is left out.
    if (!date || date < start) return [];
    return {
      date,
      title: timeline.title(record, farm!),
      changedBy: isImported(record) ? (providerName(record) ?? '') : user ? nameOfUser(user) : '',
      isImported: isImported(record),
      status: timeline.status?.(record, now, farm!) ?? '',
      opens: of.detailPage(record),
    };
  });
}

/** Dials with a figure above 0 come first. */
function dialsOf(rows: readonly RowWithEntries[], now: Now): TimelineDial[] {
  const inOrder = sortedBy(rows, ({ row }) => [row.dial?.order ?? 0]);
  const dials = inOrder.flatMap(({ row: { dial, listPage }, records, entries }): TimelineDial[] => {
    if (!dial || !listPage) return [];
    // A counted dial is shown even at "0", while one with its own `show` disappears when there are
    // no records.
    if (!('show' in dial)) return [{ ...countDial(dial.title, entries.length), opens: listPage }];
    return records.length ? [{ ...dial.show(records, now), opens: listPage }] : [];
  });
  const [empty, others] = split(dials, ({ value }) => value.startsWith('0'));
  return [...others, ...empty];
}

function countDial(title: string, count: number) {
  return { title, value: String(count), tone: count ? 'done' : 'none' } as const;
}

/** "5 Mins Ago", in whole units; `''` after more than a week. */
export function timeAgo(date: Moment, now: Now): string {
  // Each unit is rounded down from the smaller one: 119 minutes make 1 hour, and 47 hours make 1
  // day.
  const minutes = Math.floor((now.time - date) / 60_000);
  const hours = Math.floor(minutes / 60);
  const days = Math.floor(hours / 24);
  // A date ahead of now gives negative minutes and ends here too.
  if (minutes < 2) return 'Just Now';
  if (hours < 1) return `${minutes} Mins Ago`;
  if (days < 1) return hours === 1 ? '1 Hour Ago' : `${hours} Hours Ago`;
  // 7 days and 23 hours still read "7 Days Ago".
  if (days < 8) return days === 1 ? '1 Day Ago' : `${days} Days Ago`;
  return '';
}
