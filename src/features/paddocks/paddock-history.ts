import { type Milestone } from '@/components/milestones/milestones.component';
import { formatDate } from '@/core/dates/format';
import { dayOf, isAfternoon, type Moment } from '@/core/dates/time';
import { compareByLetter } from '@/core/lists/natural-order';
import { sortedBy } from '@/core/lists/sorted-by';
import { joined, markup, type Message } from '@/core/texts/markup';
import { type WayTo, wayTo } from '@/navigation/way-to';
import { type AgrichemicalApplicationV2 } from '@/records/agrichemical-application';
import { type FeedApplication } from '@/records/feed-application';
import { type FertiliserApplication } from '@/records/fertiliser-application';
import { getProduct } from '@/records/land/catalogue';
import { type ApplicationLine } from '@/records/land/lines';
import { formatAreaFed } from '@/records/land/paddocks';
import {
  getProductsInAgrichemicalApplicationList,
  getProductsInFeedApplicationList,
} from '@/features/land/product-texts';
import { type Paddock } from '@/records/paddock';
import { type PaddockNote } from '@/records/paddock-note';
import { type AgrichemicalProduct, type FeedProduct, type FertiliserProduct } from '@/records/products';

export interface LandRecords {
  readonly allPaddocks: readonly Paddock[];
  readonly allPaddockNotes: readonly PaddockNote[];
  readonly fertiliserApplications: readonly FertiliserApplication[];
  readonly feedApplications: readonly FeedApplication[];
  readonly agrichemicalApplicationsV2: readonly AgrichemicalApplicationV2[];
  readonly fertiliserProducts: readonly FertiliserProduct[];
  readonly feedProducts: readonly FeedProduct[];
  readonly agrichemicalProducts: readonly AgrichemicalProduct[];
}

interface Entry {
  readonly date: Moment;
  /** "AM", "PM" or "All Day" */
  readonly duration?: string;
  readonly title: Message;
  readonly texts: readonly (Message | undefined)[];
  readonly opens: WayTo;
}

/** Everything that was done on a paddock, latest day first. */
export function paddockHistory({ externalGUID }: Paddock, land: LandRecords): Milestone[] {
  const isHere = (line: { paddockExternalGUID?: string | null } | null) =>
    line?.paddockExternalGUID === externalGUID;
  const isActiveHere = (line: ApplicationLine & { paddockExternalGUID: string | null }) =>
    line.active && isHere(line);

  const notes = land.allPaddockNotes.filter(({ paddock }) => isHere(paddock)).map(noteEntry);
  const others = [
    ...land.fertiliserApplications
      .filter(({ paddocks }) => paddocks.some(isActiveHere))
      .map((application) => fertiliserEntry(application, land.fertiliserProducts)),
    ...land.feedApplications
      .filter(({ paddock }) => isHere(paddock))
      .map((application) => feedEntry(application, land.feedProducts)),
    ...land.agrichemicalApplicationsV2
      .filter(({ paddocks }) => paddocks.some(isActiveHere))
      .map((application) => sprayEntry(application, land.agrichemicalProducts)),
  ].sort(
    (one, other) =>
      orderInDay(one) - orderInDay(other) || compareByLetter(String(one.title), String(other.title)),
  );
  return sortedBy([...notes, ...others], ({ date }) => [-dayOf(date) || 0]).map(milestone);
}

function orderInDay({ duration = '' }: Entry): number {
  return { AM: 0, PM: 1 }[duration] ?? 2;
}

function noteEntry(note: PaddockNote): Entry {
  return {
    date: note.date,
    title: 'Note',
    texts: [note.notes],
    opens: wayTo('PaddockNoteDetailPage', { note }),
  };
}

function fertiliserEntry(fertiliser: FertiliserApplication, products: readonly FertiliserProduct[]): Entry {
  const { name = '', subType, rateUnit } = getProduct(fertiliser.product.externalGUID, products) ?? {};
  const { appliedDate, rateApplied, notes } = fertiliser;
  return {
    date: appliedDate,
    title: subType === 'Effluent' ? `${name} applied` : name,
    texts: [rateApplied && rateUnit ? `${rateApplied} ${rateUnit}` : '', notes],
    opens: wayTo('FertiliserDetailPage', { fertiliser }),
  };
}

function feedEntry(application: FeedApplication, products: readonly FeedProduct[]): Entry {
  const { appliedDate, feedingDuration, groupMobName, notes, paddock } = application;
  return {
    date: appliedDate,
    duration: feedingDuration,
    title: joined([joined(['Grazed', formatAreaFed(paddock!)], ' '), groupMobName]),
    texts: [bulleted(getProductsInFeedApplicationList(application.products, products)), notes],
    opens: wayTo('FeedDetailPage', { application }),
  };
}

function sprayEntry(application: AgrichemicalApplicationV2, products: readonly AgrichemicalProduct[]): Entry {
  const { appliedDate, notes, rateApplied } = application;
  return {
    date: appliedDate,
    duration: isAfternoon(appliedDate) ? 'PM' : 'AM',
    title: 'Agrichemical Spray',
    texts: [
      `${rateApplied ?? 0} L/ha`,
      bulleted(getProductsInAgrichemicalApplicationList(application.products, products)),
      notes ?? '',
    ],
    opens: wayTo('AgrichemicalDetailV2Page', { application }),
  };
}

function bulleted(items: readonly Message[]): Message {
  return joined(
    items.map((item) => markup`• ${item}`),
    '\n',
  );
}

/** Without a known product, the date is the title. */
function milestone({ date, duration = '', title, texts, opens }: Entry): Milestone {
  const when = `${formatDate(date, 'ddd DD MMMM YYYY')} ${duration}`.trim();
  const [first, ...lines] = [title, ...texts, when].filter((text) => !!String(text ?? '')) as Message[];
  return { mark: 'checked', title: first, lines, opens };
}
