import { type Day, daysBetween, isAfternoon, type Now } from '@/core/dates/time';
import { joined, markup, type Message } from '@/core/texts/markup';

import { type AgrichemicalApplicationV2 } from '../agrichemical-application';
import { type FeedApplication } from '../feed-application';
import { type FertiliserApplication } from '../fertiliser-application';
import { type Paddock } from '../paddock';
import { type FertiliserProduct } from '../products';
import { getProduct } from './catalogue';
import { type PaddockInApplication, type PaddockInFeedApplication } from './lines';
import { comparePaddockNames, formatAreaFed } from './paddocks';
import { withheldPaddocks } from './withholding';

/** How a paddock stands. `grazingText` and `spreadText` say it in words. */
export interface PaddockSummary {
  readonly paddock: Paddock;
  readonly lastFeedApplication?: FeedApplication;
  readonly currentlyGrazing: boolean;
  readonly lastLiquidEffluentApplication?: FertiliserApplication;
  readonly lastNonEffluentApplication?: FertiliserApplication;
  readonly lastNonEffluentProductName?: string;
  /** After a spray, stock has to stay off. */
  readonly currentlyWithholding: boolean;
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

/** All paddocks by name, also those that were removed: a record may still name them. */
export function paddockSummaries(
  [paddocks, feeds, spread, sprays, products]: Summarised,
  now: Now,
): PaddockSummary[] {
  const productOf = ({ product }: FertiliserApplication) => getProduct(product.externalGUID, products);
  const lastSpread = (isMeant: (product: FertiliserProduct) => boolean) => {
    const meant = spread.filter((application) => {
      const product = productOf(application);
      return !!product && isMeant(product);
    });
    return latestOnPaddocks(meant, ({ paddocks }) => paddocks.filter(({ active }) => active), now);
  };
  const grazed = latestOnPaddocks(feeds, ({ paddock }) => (paddock ? [paddock] : []), now);
  const effluent = lastSpread(({ effluentType }) => effluentType === 'Liquid');
  const fertiliser = lastSpread(({ subType }) => subType !== 'Effluent');
  const withheld = withheldPaddocks(
    sprays.filter(({ appliedDate }) => appliedDate <= now.halfDay),
    now,
  );
  return [...paddocks].sort(comparePaddockNames).map((paddock) => {
    const name = paddock.externalGUID;
    const lastFeedApplication = grazed.get(name);
    const lastNonEffluentApplication = fertiliser.get(name);
    return {
      paddock,
      lastFeedApplication,
      currentlyGrazing: !!lastFeedApplication && isCurrentlyGrazing(lastFeedApplication, now),
      lastLiquidEffluentApplication: effluent.get(name),
      lastNonEffluentApplication,
      lastNonEffluentProductName: lastNonEffluentApplication && productOf(lastNonEffluentApplication)?.name,
      currentlyWithholding: withheld.has(name),
    };
  });
}

/** What was last done on each paddock until today; of several records of one day, the first. */
function latestOnPaddocks<T extends { appliedDate: Day }>(
  records: readonly T[],
  linesOf: (record: T) => readonly (PaddockInApplication | PaddockInFeedApplication)[],
  { today }: Now,
): Map<string | null, T> {
  const latest = new Map<string | null, T>();
  for (const record of records) {
    if (record.appliedDate > today) continue;
    for (const { paddockExternalGUID } of linesOf(record)) {
      const known = latest.get(paddockExternalGUID);
      if (!known || known.appliedDate < record.appliedDate) latest.set(paddockExternalGUID, record);
    }
  }
  return latest;
}

/** Who is to come in the afternoon counts from the morning on; who was there in the morning has left by noon. */
function isCurrentlyGrazing({ appliedDate, feedingDuration }: FeedApplication, now: Now): boolean {
  const isForNow = !isAfternoon(now.time) || feedingDuration === 'PM' || feedingDuration === 'All Day';
  return isForNow && appliedDate === now.today;
}

/** "**Herd A** Grazing (1/2) PM", "**Herd A** Grazed AM", "Grazed **3** days ago (25%)" */
export function grazingText(
  { lastFeedApplication, currentlyGrazing }: PaddockSummary,
  { today }: Now,
): Message {
  if (!lastFeedApplication) return 'Not Yet Grazed...';
  const { appliedDate, feedingDuration, groupMobName, paddock } = lastFeedApplication;
  const days = daysBetween(appliedDate, today);
  const area = formatAreaFed(paddock!);
  const part = area && markup`(${area})`;
  if (days) return joined(['Grazed', daysAgo(days), part], ' ');
  const when = feedingDuration === 'All Day' ? '' : feedingDuration;
  return joined([markup`<b>${groupMobName}</b>`, currentlyGrazing ? 'Grazing' : 'Grazed', part, when], ' ');
}

/** "**24** days ago Urea": what was spread last, and also effluent of the same day. */
export function spreadText(summary: PaddockSummary, { today }: Now): Message {
  const { lastLiquidEffluentApplication: effluent, lastNonEffluentApplication: fertiliser } = summary;
  const last = Math.max(effluent?.appliedDate ?? 0, fertiliser?.appliedDate ?? 0);
  const said = (application: FertiliserApplication | undefined, what = '') =>
    application?.appliedDate === last ? markup`${daysAgo(daysBetween(last, today))} ${what}` : undefined;
  return joined(
    [said(effluent, 'Effl. Liquid Appl.'), said(fertiliser, summary.lastNonEffluentProductName)],
    '\n',
  );
}

function daysAgo(days: number): Message {
  return markup`<b>${days}</b> ${days === 1 ? 'day' : 'days'} ago`;
}
