/*
 * Builds the feed sample: the products to choose from, the cabinets of some farms, and what was
 * fed or grazed where. Listed products, a generated range, commodities and the farms' own crops
 * are joined in one array, which serves both the product lists and the lines of each application.
 * Applications start as short rows, written by hand or made by rotation, and fedOn turns them into
 * records, reading paddocks from small phrases.
 */
import type { FeedApplication } from '../../src/records/feed-application.ts';
import type { PaddockInFeedApplication } from '../../src/records/land/lines.ts';
import type { FeedProduct } from '../../src/records/products.ts';
import type { ServerRecord } from '../record-kinds.ts';
import type { Calendar } from './calendar.ts';
import { guidOf } from './chance.ts';
import { landRecord } from './land.ts';
import { numbered, paddockNamed } from './paddocks.ts';
import {
  listedProduct,
  listedProducts,
  ownProduct,
  productFamily,
  productLines,
  wholeRange,
} from './products.ts';
import type { SubjectSample } from './sample.ts';

/** All makers are invented. */
const listed = listedProducts([
  ['Grown on Farm', 'Grazed', 'Square Metres', 'Chicory', 'Fodder Beet', 'Kale', 'Plantain', 'Turnips'],
  ['Grown on Farm', 'Harvested and Stored', 'kgDM', 'Cereal Silage', 'Grass Silage', 'Maize Silage'],
  ['Grown on Farm', 'Harvested and Stored', 'Bales', 'Baleage', 'Hay', 'Straw'],
  ['Pellowby Feeds', 'Blends', 'kg', 'Dairy Blend 16', 'Dairy Blend 9', 'Winter Nuts'],
  ['Pellowby Feeds', 'Calf Meal', 'kg', 'Calf Meal 20'],
  ['Marrowfield Mill', 'Liquids', 'Litres', 'Treaclerun'],
]);
const range = wholeRange({
  makers: [
    'Pellowby Feeds',
    'Marrowfield Mill',
    'Oxley and Daughters',
    'Tarn Valley Stockfoods',
    'Bramhope Nutrition',
  ],
  names: {
    Blends: ['Spring Milker', 'Steady Milker', 'Autumn Milker', 'Drymate', 'Shedside'],
    'Calf Meal': ['Calf Starter', 'Calf Grower', 'Weaner'],
    'Minerals and Additives': ['Magnelick', 'Calcimix', 'Tracemin'],
    Pellets: ['Barley Pellets', 'Lucerne Pellets'],
  },
  variants: [
    ...[
      '12%',
      '14%',
      '16%',
      '18%',
      '20%',
      'with Magnesium',
      'with Bloat Oil',
      'Low Starch',
      'Organic',
      '(bulk)',
    ],
    ...['(25 kg)', '(1 t bag)'],
  ],
});
const commodities = [
  ...[
    'Barley',
    'Maize Grain',
    'Palm Kernel',
    'Wheat',
    'Soy Hulls',
    'Soy Meal',
    'Tapioca',
    'Canola Meal',
    'Oats',
  ],
  ...['Distillers Grain', 'Cottonseed'],
];

/**
 * The variant is taken out before the rest is spread, so it doesn't end up in the product. The 11
 * commodities appear once for each origin, 33 products in all, so a commodity's name alone doesn't
 * tell which one is meant.
 */
const products = [
  ...range.map(({ variant: _, ...feed }) => ({ ...feed, unit: 'kg', origin: null })),
  ...listed.map((feed) => ({ ...feed, origin: feed.manufacturer === 'Grown on Farm' ? 'Kestrow' : null })),
  ...['NZ Origin', 'Non-NZ Origin', 'Origin Unknown'].flatMap((origin) =>
    commodities.map((name) => ({
      ...listedProduct(name, origin),
      manufacturer: 'Commodities',
      category: 'Grains and By-products',
      unit: 'kg',
      origin,
    })),
  ),
  ownCrop(10234, 'Oats and Vetch', 'Grazed'),
  ownCrop(10234, 'Riverbank Hay', 'Harvested and Stored', 'Bales'),
  ownCrop(10234, 'Old Pasture Silage', 'Harvested and Stored', 'kgDM'),
  ownCrop(20518, 'Willow Cuttings', 'Grazed'),
] satisfies FeedProduct[];

/**
 * Without a unit a crop is measured by area, which suits grazing. Stored crops pass their own,
 * such as Bales.
 */
function ownCrop(farm: number, name: string, category: string, unit = 'Square Metres') {
  const subType = category === 'Grazed' ? 'Feed Grazed' : 'Feed Fed';
  return { ...ownProduct(farm, name), origin: 'Kestrow', category, subType, unit };
}

const cabinets = {
  30077: ['Dairy Blend 16', 'Maize Silage', 'Palm Kernel', 'Hay'],
  10234: [
    ...['Dairy Blend 16', 'Treaclerun', 'Palm Kernel', 'Winter Nuts', 'Maize Silage', 'Hay', 'Baleage'],
    ...['Chicory', 'Turnips', 'Oats and Vetch', 'Riverbank Hay'],
  ],
  20518: ['Grass Silage', 'Willow Cuttings'],
};

/**
 * Days count forward here, unlike those of the feed dockets: 1 is tomorrow and -1 yesterday. The
 * overrides are applied last and can replace any field.
 */
type Fed = [day: number, when: string, mob: string, where: string, foods?: string[], but?: ServerRecord];

/** A paddock may be grazed in part: "1/2 of Paddock 3", "40% of Paddock 3", "250 m2 of Paddock 3". */
const everyState: Fed[] = [
  [1, 'All Day', 'Herd 1', 'Paddock 7', [], { notes: 'If the creek is down.' }],
  [0, 'AM', 'Herd 1', 'Paddock 5'],
  [0, 'PM', 'Herd 1', '1/2 of Paddock 6', ['350 kgDM of Maize Silage']],
  [0, 'All Day', 'Heifers', '40% of Paddock 9', ['2 Bales of Hay', '1 Bales of Baleage']],
  [0, 'AM', 'Herd 1', 'Milking Shed', ['640 kg of Dairy Blend 16', '1 Litres of Treaclerun']],
  [-1, 'All Day', 'Mob 10', '2500 m2 of River flat', ['2500 Square Metres of Fodder Beet']],
  [-1, 'PM', 'Mob 2', 'Feed Pad', ['1200 kg of Palm Kernel', '3 Bales of Riverbank Hay']],
  [-2, 'All Day', 'Bulls', 'Animal Housing', ['4 Bales of Straw'], { notes: 'Wet night.' }],
  [-3, 'AM', 'Herd 1', '1/3 of Paddock 8', ['800 Square Metres of Oats and Vetch']],
  [-6, 'PM', 'Herd 2', 'Feed Pad', ['500 kgDM of Old Pasture Silage']],
  [-20, 'AM', 'Herd 1', 'Pump shed'],
  [-21, 'AM', 'Herd 1', 'Paddock 1', [], { active: false }],
  [-380, 'AM', 'Herd 1', 'Milking Shed', ['450 kg of Winter Nuts']],
];

const extras = [
  ...['900 Square Metres of Chicory', '400 kgDM of Grass Silage', '1500 Square Metres of Turnips'],
  ...['5 Bales of Baleage', '700 Square Metres of Kale', '300 kgDM of Cereal Silage', '6 Bales of Hay'],
  ...['1100 Square Metres of Plantain', '350 kgDM of Maize Silage'],
];

/** The herd grazes one paddock after the other, sometimes with extra feed. */
export function rotation(paddocks: string[], days: number[], herd = 'Herd 1'): Fed[] {
  // The days passed in are positive and count back from today, so they are negated for the row.
  return days.map((day, index): Fed => {
    // Rows at odd places get an extra, taken in turn: place 1 gets the first, place 3 the second,
    // and place 19 the first again, since 9 % 9 is 0.
    const foods = index % 2 ? [extras[(index >> 1) % extras.length]] : [];
    // The paddock follows from the day, not from the place in the list, so adding other days
    // doesn't move a herd. With East, Bridge and North, day 40 gives 40 % 3 = 1, Bridge, and day
    // 47 gives North. The list of paddocks must not be empty.
    return [-day, index % 3 ? 'AM' : 'All Day', herd, paddocks[day % paddocks.length], foods];
  });
}

export function feedsAndGrazing(calendar: Calendar): SubjectSample {
  // One for each day from 4 to 38 days ago; the weekly ones take over at 40 and go back to 40 + 94
  // * 7 = 698, so the two never share a day.
  const lately = Array.from({ length: 35 }, (_, index) => index + 4);
  const weekly = Array.from({ length: 95 }, (_, index) => 40 + index * 7);
  const applications = [
    ...fedOn(calendar, 10234, [...everyState, ...rotation(numbered, [...lately, ...weekly])]),
    ...fedOn(calendar, 10871, [[-1, 'AM', 'Dry cows', 'Hill']]),
    ...fedOn(calendar, 20518, [
      [0, 'AM', 'Herd', 'North', ['900 Square Metres of Willow Cuttings']],
      ...rotation(['East', 'Bridge', 'North'], weekly),
    ]),
  ];
  const channels = ['TORV_FEED_PRODUCTS', 'TORV_FEED_PRODUCTS_CUSTOM', 'TORV_FEED_PRODUCT_CABINET'] as const;
  const { lists, records } = productFamily(calendar, channels, products, cabinets);
  return { lists, records: { ...records, TORV_FEED_APPLICATIONS: applications } };
}

export function fedOn(calendar: Calendar, farm: number, rows: Fed[]) {
  // A record is named by the place of its row, so a row inserted in the middle renames those after
  // it.
  return rows.map(([day, feedingDuration, groupMobName, where, foods = [], but], index) => {
    const record = landRecord(calendar, farm, `feed ${index}`, day);
    // Any place other than these three is taken for a paddock, so a misspelt one goes to
    // paddockNamed as a paddock's name.
    const isPaddock = !['Milking Shed', 'Feed Pad', 'Animal Housing'].includes(where);
    return {
      ...record,
      groupMobName,
      feedLocation: isPaddock ? 'Paddock' : where,
      paddock: isPaddock ? grazedPaddock(farm, record.externalGUID, where) : null,
      products: productLines(products, farm, record.externalGUID, foods),
      appliedDate: calendar.day(day),
      feedingDuration,
      ...but,
    } satisfies FeedApplication;
  });
}

function grazedPaddock(farm: number, record: string, where: string) {
  // "40% of Paddock 9" gives 40 and "%", "2500 m2 of River flat" gives 2500 and " m2", and "1/2 of
  // Paddock 6" gives 1/2 without a unit, which means a fraction. A bare name leaves the area at 1,
  // the whole paddock. The name may be any text on one line but not empty, or there is no match to
  // take apart.
  const [, area = '1', unit, name] = /^(?:([\d/]+)(%| m2)? of )?(.+)$/.exec(where)!;
  return {
    externalGUID: guidOf(`${record} paddock`),
    active: true,
    paddockExternalGUID: paddockNamed(farm, name),
    areaType: unit === '%' ? 'Percentage' : unit ? 'Square Metres' : 'Fractions',
    areaGrazed: area,
  } satisfies PaddockInFeedApplication;
}
