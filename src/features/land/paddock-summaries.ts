import { type Day, daysBetween, isAfternoon, type Now } from '@/core/dates/time';
import { joined, markup, type Message } from '@/core/texts/markup';

import { type AgrichemicalApplicationV2 } from '@/records/agrichemical-application';
import { type FeedApplication, feedingDurations } from '@/records/feed-application';
import { type AnyRecord } from '@/records/feed-object-base';
import { type FertiliserApplication } from '@/records/fertiliser-application';
import { type Paddock } from '@/records/paddock';
import { type FertiliserProduct } from '@/records/products';
import { getProduct } from '@/records/land/catalogue';
import { type PaddockInApplication, type PaddockInFeedApplication } from '@/records/land/lines';
import { comparePaddockNames, formatAreaFed } from '@/records/land/paddocks';
import { withheldPaddocks } from '@/records/land/withholding';

/** The state of a paddock, as lists show it. */
export interface PaddockSummary {
  readonly paddock: Paddock;
  readonly lastFeedApplication?: FeedApplication;
  readonly currentlyGrazing: boolean;
  /** Stock has to stay off after a spray. */
  readonly currentlyWithholding: boolean;
  /** "**Herd A** Grazing (1/2) PM", "**Herd A** Grazed AM", "Grazed **3** days ago (25%)" */
  readonly grazingText: Message;
  /** "**24** days ago Urea": the last fertiliser, below the last effluent. */
  readonly spreadText: Message;
}

/** `summaries = live(summarisedLists, paddockSummaries)` */
export const summarisedLists = [
  'allPaddocks',
  'feedApplications',
  'fertiliserApplications',
  'agrichemicalApplicationsV2',
  'fertiliserProducts',
] as const;

type Summarised = readonly [
  paddocks: readonly Paddock[],
  feeds: readonly FeedApplication[],
  spread: readonly FertiliserApplication[],
  sprays: readonly AgrichemicalApplicationV2[],
  products: readonly FertiliserProduct[],
];

type KnownApplication = Omit<FertiliserApplication, 'product'> & { readonly product: FertiliserProduct };

/** All paddocks by name, including removed ones, which records may still name. */
export function paddockSummaries(
  [paddocks, feeds, spread, sprays, products]: Summarised,
  now: Now,
): PaddockSummary[] {
  const applications = spread.flatMap((application): KnownApplication[] => {
    const product = getProduct(application.product.externalGUID, products);
    return product ? [{ ...application, product }] : [];
  });
  const paddocksOf = ({ paddocks }: KnownApplication) => paddocks.filter(({ active }) => active);
  const effluent = applications.filter(({ product }) => product.effluentType === 'Liquid');
  const fertiliser = applications.filter(({ product }) => product.subType !== 'Effluent');

  const grazed = latestOnPaddocks(
    feeds,
    ({ paddock }) => (paddock ? [paddock] : []),
    now,
    (feed) => orderInDay(feed, now),
  );
  const lastEffluent = latestOnPaddocks(effluent, paddocksOf, now);
  const lastFertiliser = latestOnPaddocks(fertiliser, paddocksOf, now);
  const sprayed = sprays.filter(({ appliedDate }) => appliedDate <= now.time);
  const withheld = withheldPaddocks(sprayed, paddocks, now);

  return [...paddocks].sort(comparePaddockNames).map((paddock) => {
    const name = paddock.externalGUID;
    const lastFeedApplication = grazed.get(name);
    return {
      paddock,
      lastFeedApplication,
      currentlyGrazing: !!lastFeedApplication && isCurrentlyGrazing(lastFeedApplication, now),
      currentlyWithholding: withheld.has(name),
      grazingText: grazingText(lastFeedApplication, now),
      spreadText: spreadText(lastEffluent.get(name), lastFertiliser.get(name), now),
    };
  });
}

/**
 * The latest record of each paddock up to today. Within a day, the one saved last, so that all phones show the same.
 */
function latestOnPaddocks<T extends AnyRecord & { appliedDate: Day }>(
  records: readonly T[],
  linesOf: (record: T) => readonly (PaddockInApplication | PaddockInFeedApplication)[],
  { today }: Now,
  orderInDay: (record: T) => number = () => 0,
): Map<string | null, T> {
  const compare = (one: T, other: T) =>
    one.appliedDate - other.appliedDate ||
    orderInDay(one) - orderInDay(other) ||
    (one.lastUpdatedDate ?? 0) - (other.lastUpdatedDate ?? 0);
  const latest = new Map<string | null, T>();
  for (const record of records) {
    // Skips records of the future, and those without a date.
    if (!(record.appliedDate <= today)) continue;
    for (const { paddockExternalGUID } of linesOf(record)) {
      const before = latest.get(paddockExternalGUID);
      if (!before || compare(record, before) > 0) latest.set(paddockExternalGUID, record);
    }
  }
  return latest;
}

/**
 * Sorts feed records of one day. In the morning, a mob that only comes in the afternoon counts as earlier than the
 * others.
 */
function orderInDay({ appliedDate, feedingDuration }: FeedApplication, now: Now): number {
  const isToCome = feedingDuration === 'PM' && appliedDate === now.today && !isAfternoon(now.time);
  return isToCome ? -1 : feedingDurations.indexOf(feedingDuration);
}

/** A mob of the morning has left by noon. One of the afternoon already counts in the morning. */
function isCurrentlyGrazing({ appliedDate, feedingDuration }: FeedApplication, now: Now): boolean {
  const isForNow = !isAfternoon(now.time) || feedingDuration === 'PM' || feedingDuration === 'All Day';
  return isForNow && appliedDate === now.today;
}

function grazingText(last: FeedApplication | undefined, now: Now): Message {
  if (!last) return markup`Not Yet Grazed...`;
  const area = formatAreaFed(last.paddock!);
  const part = area && markup`(${area})`;
  const days = daysBetween(last.appliedDate, now.today);
  if (days) return joined(['Grazed', daysAgo(days), part], ' ');
  const doing = isCurrentlyGrazing(last, now) ? 'Grazing' : 'Grazed';
  const when = last.feedingDuration === 'All Day' ? '' : last.feedingDuration;
  return joined([markup`<b>${last.groupMobName}</b>`, doing, part, when], ' ');
}

function spreadText(
  effluent: KnownApplication | undefined,
  fertiliser: KnownApplication | undefined,
  { today }: Now,
): Message {
  const textOf = (spread: KnownApplication | undefined, what = spread?.product.name ?? '') =>
    spread && markup`${daysAgo(daysBetween(spread.appliedDate, today))} ${what}`;
  return joined([textOf(effluent, 'Effl. Liquid Appl.'), textOf(fertiliser)], '\n');
}

function daysAgo(days: number): Message {
  return markup`<b>${days}</b> ${days === 1 ? 'day' : 'days'} ago`;
}
