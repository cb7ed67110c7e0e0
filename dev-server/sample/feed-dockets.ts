/*
 * Turns a short table of deliveries into feed dockets and the PDF declarations they refer to.
 * itemOf makes an item of each line, docketsFor gathers the items into dockets, and byName puts
 * these under keys. The farms in longKept get dockets generated from the first rows of the same
 * table, so the documents made for Totara Flat serve them as well.
 */
import type { FeedDocket, FeedDocketItem } from '../../src/records/feed-docket.ts';
import type { Calendar } from './calendar.ts';
import { longKept } from './farms.ts';
import { pdf } from './pdf.ts';
import type { SubjectSample } from './sample.ts';

/** "2.5 TNE" of what; a blend's parts stand beneath it. Its declaration, if it has one. */
type Line = [quantity: string, what: string, declaration?: string, but?: Partial<FeedDocketItem>];

/**
 * The last part is spread over the finished docket, so it can replace any field, as cancelled
 * does.
 */
type Delivery = [daysAgo: number, distributor: string | null, lines: Line[], but?: Partial<FeedDocket>];

/** What was delivered to Totara Flat. */
const deliveries: Delivery[] = [
  [3, 'Pellowby Feeds', [['12.48 TNE', 'Dairy Blend 16', 'dairy-blend-16']]],
  [
    3,
    'Pellowby Feeds',
    [
      ['1 TNE', 'Blend to order'],
      ['600 KGM', 'Palm Kernel', 'palm-kernel', { parentLineNumber: 1 }],
      ['400 KGM', 'Barley', 'barley', { parentLineNumber: 1 }],
      ['2 EA', 'Delivery', undefined, { isVisible: false }],
    ],
  ],
  [60, null, [['40 EA', 'Salt Block', undefined]]],
  [
    90,
    'Marrowfield Mill',
    [
      ['3.5 TNE', 'Spring Starter Blend', 'spring-starter'],
      ['800 KGM', 'Limeflour', 'limeflour'],
      ['12 EA', 'Mineral Lick', 'mineral-lick'],
    ],
  ],
  // Its declaration can't be fetched.
  [200, 'Marrowfield Mill', [['1500 LTR', 'Treaclerun', 'lost']]],
  [420, 'Pellowby Feeds', [['9 TNE', 'Winter Nuts', 'winter-nuts']]],
  [30, 'Pellowby Feeds', [['5 TNE', 'Calf Meal 20', 'calf-meal-20']], { cancelled: true }],
];

/** Two lorries a month. */
const yearsOfDeliveries = (years: number) =>
  Array.from({ length: 24 * years }, (_, index): Delivery => {
    // Only the first four rows are repeated, and their overrides would be dropped. The lost
    // declaration and the cancelled docket come later in the table, so they stay out.
    const [, distributor, lines] = deliveries[index % 4];
    // A delivery every 15 days: the 24 of one year run from 4 to 4 + 15 * 23 = 349 days ago.
    return [4 + 15 * index, distributor, lines];
  });

export function feedDockets({ day }: Calendar): SubjectSample {
  const docketsFor = (some: Delivery[]) =>
    some.map(([daysAgo, distributor, lines, but], index) => {
      // References fall by 37 for each row, from FD-204518 to FD-204481 and so on. Item ids stay
      // unique within a farm while a docket has at most 100 lines: the third line of the second
      // docket is 202.
      return {
        deliveryReference: `FD-${204518 - index * 37}`,
        invoiceDate: day(-daysAgo),
        distributor,
        cancelled: false,
        items: lines.map((line, place) => itemOf(line, 100 * (index + 1) + place, place + 1)),
        ...but,
      } satisfies FeedDocket;
    });
  const dockets = docketsFor(deliveries);
  // A fileID that ends in "lost" gets no document, which is what makes that declaration impossible
  // to fetch.
  const declared = dockets
    .flatMap(({ items }) => items)
    .filter(({ fileID }) => fileID && !fileID.endsWith('lost'));
  return {
    farmData: {
      TORV_FEED_DOCKETS: {
        10234: byName(dockets),
        ...Object.fromEntries(
          [...longKept].map(([farm, years]) => [farm, byName(docketsFor(yearsOfDeliveries(years)))]),
        ),
      },
    },
    documents: Object.fromEntries(
      declared.map(({ fileID, productDescription }) => [
        fileID,
        pdf(productDescription, 'Suits dairy animals'),
      ]),
    ),
  };
}

/** The server has names of its own for them. */
function byName(dockets: FeedDocket[]) {
  return { feedDockets: Object.fromEntries(dockets.map((docket, index) => [`docket-${index}`, docket])) };
}

/**
 * Line numbers begin at 1, and a blend's parts point to them with parentLineNumber in their
 * overrides.
 */
function itemOf([quantity, productDescription, declaration, but]: Line, id: number, lineNumber: number) {
  const [amount, unitCode] = quantity.split(' ');
  return {
    id,
    lineNumber,
    parentLineNumber: null,
    isVisible: true,
    productDescription,
    quantity: Number(amount),
    unitCode,
    fileName: declaration ? `${declaration}.pdf` : null,
    fileID: declaration ? `feed/${declaration}` : null,
    ...but,
  } satisfies FeedDocketItem;
}
