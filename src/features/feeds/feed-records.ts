/*
 * Turns feed records into what the list and the detail page show, and provides the actions to
 * remove and repeat them. The list loads what listedWith names and hands it to feedSections, which
 * makes a section for each day with a row for each record; feedPage does the same for a single
 * record. Both word the place through whereText or the plain location, and both offer the repeat
 * action, counted under different names. Nothing here changes a record; the actions and pages it
 * refers to do that.
 */
import { type RecordDetail } from '@/components/record-detail/record-detail.component';
import {
  folding,
  orElse,
  type RecordRow,
  type RecordSection,
  section,
} from '@/components/record-list/record-tabs';
import { type AnalyticsEvent } from '@/core/analytics/analytics-names';
import { formatDate } from '@/core/dates/format';
import { inGroups } from '@/core/lists/in-groups';
import { compareByLetter, compareNaturally } from '@/core/lists/natural-order';
import { joined, markup, type Message } from '@/core/texts/markup';
import { type RecordAction } from '@/actions/record-action';
import { removal } from '@/actions/removal';
import { wayTo } from '@/navigation/way-to';
import { FeedApplication, feedingDurations } from '@/records/feed-application';
import { getProduct } from '@/records/land/catalogue';
import { type LandChoice } from '@/records/land/land-record';
import { formatAreaFed, getPaddockName } from '@/records/land/paddocks';
import {
  formatAmount,
  formatUnitLabel,
  getProductsInFeedApplicationString,
  getProductSubtitle,
} from '@/features/land/product-texts';
import { repeated } from '@/features/land/repeated';
import { type Paddock } from '@/records/paddock';
import { type FeedProduct, type ProductCabinetEntry } from '@/records/products';

import { feedApplications } from './screens';

export const removeFeed = removal<FeedApplication>({ of: feedApplications }, () => ({
  modalMessage: 'This will remove this Feed Recording. Do you wish to remove it?',
  cancelText: 'No I want the record to remain',
}));

/** `sections = live(listedWith, feedSections)` */
export const listedWith = [
  'feedApplications',
  'allPaddocks',
  'feedProducts',
  'feedProductCabinetEntries',
] as const;

/**
 * The order has to match listedWith, as the lists are told apart by position alone.
 */
type Listed = readonly [
  applications: readonly FeedApplication[],
  paddocks: readonly Paddock[],
  products: readonly FeedProduct[],
  cabinet: readonly ProductCabinetEntry[],
];

/**
 * Narrows the products to feed products, which getProduct and the subtitle on the page work with.
 */
type Farm = LandChoice & { readonly products: readonly FeedProduct[] };

/** Opens the form for a new record like this one, dated today. */
const repeat = (choice: LandChoice, counts: AnalyticsEvent): RecordAction<FeedApplication> => ({
  label: () => 'Repeat ...',
  counts: { asked: [counts] },
  // Takes the first of the records it is given. The choice decides which paddock and products can
  // be carried over to the new one.
  opens: ([application]) =>
    wayTo('AddFeedPage', { startsFrom: repeated(FeedApplication, application, choice) }),
});

const daysOpenAtFirst = 7;

/** One section for each day, latest first. */
export function feedSections(listed: Listed): RecordSection<FeedApplication>[] {
  const [applications, paddocks, products, cabinet] = listed;
  // Built once and shared by the rows, since the action receives its record when it is run.
  const again = repeat({ paddocks, products, cabinet }, 'RepeatFeedSwipe');
  const row = (application: FeedApplication): RecordRow<FeedApplication> => ({
    name: application.groupMobName,
    // Keeps "Milking Shed" on one line.
    detail:
      application.feedLocation === 'Paddock'
        ? whereText(application, paddocks)
        : application.feedLocation.replace(' ', '\u00a0'),
    summary: application.feedingDuration,
    state: getProductsInFeedApplicationString(application.products, products),
    before: [removeFeed],
    after: [again],
  });
  // Days are told apart by the exact appliedDate, so records of one day share a section if their
  // dates are equal. A missing date counts as 0 and goes to the end.
  const days = [...inGroups(applications, ({ appliedDate }) => appliedDate)].sort(
    ([one], [other]) => (other || 0) - (one || 0),
  );
  // Undefined outside the list, so the first day differs from the one before it and shows its
  // year.
  const yearOf = (index: number) => days[index] && formatDate(days[index][0], 'YYYY');
  // Has no rows of its own: it is the heading above the days, or carries the hint when there are
  // no records.
  const history = section('History', [], row);
  return [
    applications.length ? history : orElse(history, noFeeds),
    ...days.map(([day, fed], index) => {
      // With days on 4 June 2024, 3 June 2024 and 2 June 2023, the headings are "Tue 4 June 2024",
      // "Mon 3 June" and "Fri 2 June 2023".
      const pattern = yearOf(index) === yearOf(index - 1) ? 'ddd D MMMM' : 'ddd D MMMM YYYY';
      const heading = formatDate(day, pattern);
      // Sorts a copy, because sort would reorder the group itself. The day identifies the fold,
      // which does not depend on the position in the list.
      return folding(day, section(heading, [...fed].sort(throughTheDay), row), index < daysOpenAtFirst);
    }),
  ];
}

/**
 * May stand below feedSections, as it is read when that is called, after the module has loaded.
 */
const noFeeds = 'Feed records that you add will be displayed here in your Feed Record history.';

/**
 * Orders by the position in feedingDurations, then by mob name with Mob 2 before Mob 10. The
 * externalGUID settles what is left, so that equal rows do not change places. A duration that is
 * not in the list gets -1 and comes first.
 */
function throughTheDay(one: FeedApplication, other: FeedApplication): number {
  const order = ({ feedingDuration }: FeedApplication) => feedingDurations.indexOf(feedingDuration);
  return (
    order(one) - order(other) ||
    compareNaturally(one.groupMobName, other.groupMobName) ||
    compareByLetter(one.externalGUID, other.externalGUID)
  );
}

/**
 * Needs the same paddocks and products as the list, both to name what the record refers to and to
 * know what can be repeated.
 */
export function feedPage(application: FeedApplication, choice: Farm): RecordDetail<FeedApplication> {
  const { appliedDate, feedLocation, feedingDuration, groupMobName, notes } = application;
  return {
    standing: {
      heading: groupMobName,
      messages: [formatDate(appliedDate, 'ddd DD MMM YYYY')],
      actions: [repeat(choice, 'RepeatFeedButton')],
      editedOn: wayTo('AddFeedPage', { application }),
    },
    facts: [
      {
        'Feed/Grazing Location': whereText(application, choice.paddocks),
        When: feedLocation === 'Paddock' ? `Grazed ${feedingDuration}` : feedingDuration,
      },
      ...application.products
        .filter(({ active }) => active)
        .map((line) => {
          // May find nothing; the line then still shows the amount and unit, with an empty name
          // and no subtitle.
          const product = getProduct(line.productExternalGUID, choice.products);
          const fed = markup`${formatAmount(line.amount)} ${formatUnitLabel(line)} of ${product?.name ?? ''}`;
          const subtitle = product && markup`<small>${getProductSubtitle(product)}</small>`;
          return { 'Supplementary Feed': joined([fed, subtitle], '\n') };
        }),
      { Notes: notes ?? '' },
    ],
  };
}

/** "Paddock 7", "Paddock 7 (1/2)", "Feed Pad" */
export function whereText({ feedLocation, paddock }: FeedApplication, paddocks: readonly Paddock[]): Message {
  if (feedLocation !== 'Paddock') return feedLocation;
  // Without a paddock line there is no area, and no brackets are added.
  const area = paddock && formatAreaFed(paddock);
  return joined([getPaddockName(paddock, paddocks), area ? markup`(${area})` : ''], ' ');
}
