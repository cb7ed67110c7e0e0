/*
 * Builds all that the sample has about spraying: the chemicals on sale, those that farms made up,
 * the farms' cabinets, the weeds, and the applications in a newer and an older form. Short rows
 * are spelled out by sprayedOn for the newer form and by earlier for the older one, and
 * spraysAndWeeds sorts the results into channels. The newer rows and the cabinets name their
 * chemicals, and productNamed looks each name up among the products, so a name that the farm can't
 * find there throws while the sample is being made.
 */
import type {
  AgrichemicalApplication,
  AgrichemicalApplicationV2,
  Plant,
} from '../../src/records/agrichemical-application.ts';
import type { AgrichemicalProduct } from '../../src/records/products.ts';
import type { ServerRecord } from '../record-kinds.ts';
import type { Calendar } from './calendar.ts';
import { guidOf } from './chance.ts';
import { landRecord } from './land.ts';
import { paddockLines } from './paddocks.ts';
import { listedProducts, ownProduct, productFamily, productLines, wholeRange } from './products.ts';
import type { SubjectSample } from './sample.ts';

const plants = [
  ...['Blackberry', 'Broadleaf Weeds', 'Buttercup', 'Californian Thistle', 'Dock', 'Gorse', 'Pasture Pests'],
  ...['Pasture Renewal', 'Ragwort', 'Rushes', 'Scotch Thistle', 'Yarrow', 'Other'],
].map((name) => ({ name })) satisfies Plant[];

/** All names are invented: no such makers or products are known. */
const range = wholeRange({
  makers: [
    'Thornleigh',
    'Ashcombe Crop Care',
    'Pell and Rudge',
    'Greywater',
    'Nettlefold',
    'Southmoor Chemicals',
  ],
  names: {
    Herbicides: [
      'Dockhand',
      'Gorsefell',
      'Ragwane',
      'Thistlejack',
      'Rushaway',
      'Bramblow',
      'Yarrowin',
      'Cleardown',
    ],
    Insecticides: ['Weevilout', 'Grubnet', 'Aphidrop', 'Caterstop'],
    Fungicides: ['Rustline', 'Mildewane', 'Blightfold'],
    Adjuvants: ['Clingwell', 'Dripless'],
    'Plant Growth Regulators': ['Tallgrass'],
  },
  variants: [
    ...[
      '100',
      '200 EC',
      '240',
      '360',
      '450 SC',
      '480',
      '500',
      '600',
      '700 SC',
      'Duo',
      'Max',
      'Rapid',
      'Winter',
    ],
    ...['Granules', 'Pellets', '(low drift)', '+ Oil'],
  ],
});
/**
 * The range gives 18 names in 17 variants, 306 products. Makers take turns by row and place:
 * Gorsefell 480 is row 1, place 5, and (1 + 5) % 6 = 0 makes it Thornleigh's. The variant only
 * decides the unit here and is then left out. The products listed by hand are the ones that the
 * rows and cabinets below name.
 */
const products = [
  ...range.map(({ variant, ...chemical }) => ({
    ...chemical,
    unit: ['Granules', 'Pellets'].includes(variant) ? 'kg' : 'Litres',
  })),
  ...listedProducts([
    ['Thornleigh', 'Herbicides', 'Litres', 'Thistledown 360', 'Gorsebane', 'Meadowclear', 'Oldweed 24'],
    ['Thornleigh', 'Herbicides', 'kg', 'Docklin Granules'],
    ['Thornleigh', 'Insecticides', 'Litres', 'Grubhalt'],
    ['Ashcombe Crop Care', 'Adjuvants', 'Litres', 'Stickwell Oil'],
    ['Ashcombe Crop Care', 'Herbicides', 'Litres', 'Ragmort', 'Spray 10', 'Spray 9'],
  ]),
  { ...ownProduct(10234, 'Salt and Vinegar'), unit: 'Litres' },
  { ...ownProduct(10234, 'Copper Crystals'), unit: 'kg' },
] satisfies AgrichemicalProduct[];

/**
 * By farm. A farm finds only the catalogue and what it has made up itself, so Salt and Vinegar
 * would throw in any cabinet but that of 10234.
 */
const cabinets = {
  30077: ['Thistledown 360', 'Docklin Granules'],
  10234: ['Thistledown 360', 'Docklin Granules', 'Stickwell Oil', 'Oldweed 24', 'Salt and Vinegar'],
  20518: ['Gorsebane'],
};

/**
 * Half-days count from the present one, and those gone by are negative. A list in the third
 * position means paddocks, a plain string some other place. The last item is laid over the
 * finished record.
 */
type Spray = [
  halfDays: number,
  plant: string,
  where: string[] | string,
  chemicals: string[],
  withholdingDays: number,
  but?: ServerRecord,
];

/**
 * Fills a paddock line that points to no paddock, as in the row that was first recorded for one.
 */
const noPaddock = { paddockExternalGUID: null, paddockCovered: null };
/**
 * The keys have to be there with undefined: spread last, they overwrite the usual wind, which
 * would stay if they were left out.
 */
const noWind = { windSpeed: undefined, windDirection: undefined };

/** Stock stays off for the days told and half a day more. */
const sprays: Spray[] = [
  [4, 'Pasture Renewal', ['Paddock 1'], ['12 Litres of Meadowclear'], 10],
  [
    -3,
    'Californian Thistle',
    ['Paddock 11', 'Paddock 12'],
    ['9.5 Litres of Thistledown 360', '300 ml of Stickwell Oil'],
    7,
  ],
  // Stock may go back with the next half-day, and with this one.
  [-6, 'Dock', ['Paddock 10', 'not Paddock 9'], ['1 kg of Docklin Granules'], 3],
  [-7, 'Dock', ['Paddock 4'], ['450 gm of Docklin Granules'], 3],
  [
    -1,
    'Gorse',
    'Boundary fence',
    ['1 Litres of Gorsebane'],
    0,
    { applicationMethod: 'Wand', windSpeed: 'None' },
  ],
  // First recorded for a paddock.
  [
    -9,
    'Blackberry',
    'Quarry track',
    ['800 ml of Gorsebane'],
    2,
    {
      applicationMethod: 'Aerial',
      paddocks: [{ externalGUID: guidOf('sprayed by mistake'), active: false, ...noPaddock }],
    },
  ],
  [
    -16,
    'Other',
    ['River flat'],
    ['2 Litres of Salt and Vinegar'],
    1,
    { otherPlantDetail: 'Pennyroyal', applicationMethod: 'Tractor', notes: 'Second go.\nHardly any left.' },
  ],
  [-50, 'Pasture Pests', ['Paddock 2', 'Pump shed'], ['3 Litres of Grubhalt', '1500 ml of Spray 9'], 14],
  [-70, 'Yarrow', ['Night paddock'], ['0.5 kg of Copper Crystals'], 5, noWind],
  [-90, 'Ragwort', ['Paddock 3'], ['2 Litres of Ragmort'], 4, { active: false }],
  [-800, 'Buttercup', ['Paddock 5'], ['6 Litres of Oldweed 24'], 7],
];

/**
 * Unlike the rows above, these count in whole days, both for the spraying and for the grazing.
 */
type EarlierSpray = [
  day: number,
  location: string,
  plant: string,
  product: string,
  days: number | undefined,
  grazed?: number,
  but?: ServerRecord,
];

/** As earlier versions of the app wrote them: one still withheld, two clear, others grazed. */
const earlierSprays: EarlierSpray[] = [
  [-2, 'Paddock 8, 9', 'Scotch Thistle', 'Thistledown 360', 10],
  [-14, 'Race and yards', 'Broadleaf Weeds', 'Meadowclear', 7],
  [-30, 'Tanker track', 'Dock', 'Docklin Granules', undefined, undefined, { applicationMethod: 'Wand' }],
  [
    -200,
    'Paddock 3',
    'Other',
    'Other',
    5,
    -190,
    { otherPlantDetail: 'Nettles', otherProductDetail: 'Hot water' },
  ],
  [-420, 'River flat', 'Rushes', 'Oldweed 24', 14, -400, { applicationMethod: 'Wand' }],
  [-610, 'Paddock 12', 'Dock', 'Docklin Granules', 3, -600],
];

/** The last of them so many half-days ago, and as many between two. */
export function oneByOne(paddocks: string[], count: number, latest: number, apart: number): Spray[] {
  // Newest first. With a latest of 120 and 80 apart, index 0 lies 120 half-days back and index 15
  // lies 1,320 back, which is 660 days.
  return Array.from({ length: count }, (_, index): Spray => {
    // Twelve of the thirteen plants take turns. The last one, Other, is left out, as the rows that
    // use it also carry an otherPlantDetail.
    const { name } = plants[index % 12];
    const what = index % 3 ? '8 Litres of Thistledown 360' : '2.5 kg of Docklin Granules';
    // Index 4 of three paddocks falls on the second of them, with 3 + 4 = 7 days of withholding.
    return [-latest - index * apart, name, [paddocks[index % paddocks.length]], [what], 3 + (index % 5)];
  });
}

export function spraysAndWeeds(calendar: Calendar): SubjectSample {
  const twoSeasons = (paddocks: string[]) => oneByOne(paddocks, 16, 120, 80);
  // All rows of a farm go through one call, because sprayedOn names records by their index: a
  // second call for the same farm would start again at "spray 0".
  const applications = [
    ...sprayedOn(calendar, 10234, [...sprays, ...twoSeasons(['Paddock 7', 'Paddock 8', 'Paddock 9'])]),
    ...sprayedOn(calendar, 20518, [
      [-2, 'Gorse', ['Bridge'], ['4 Litres of Gorsebane'], 5],
      ...twoSeasons(['North', 'East']),
    ]),
  ];
  // The order matters, since productFamily takes them by position: the first becomes a list for
  // everyone, the other two hold records of farms.
  const channels = [
    'TORV_AGRICHEMICAL_PRODUCTS_GLOBAL',
    'TORV_AGRICHEMICAL_PRODUCTS_CUSTOM',
    'TORV_AGRICHEMICAL_PRODUCT_CABINET',
  ] as const;
  const { lists, records } = productFamily(calendar, channels, products, cabinets);
  return {
    lists: { ...lists, TORV_AGRICHEMICAL_PRODUCTS: [], TORV_PLANTS: plants },
    records: {
      ...records,
      TORV_AGRICHEMICAL_APPLICATIONS_V2: applications,
      TORV_AGRICHEMICAL_APPLICATIONS: earlier(calendar, 10234),
    },
  };
}

/**
 * Makes one application from each row. A new row in the middle shifts the index of those after it,
 * and with it the names they are made from and who applied them.
 */
export function sprayedOn(calendar: Calendar, farm: number, rows: Spray[]) {
  return rows.map(([halfDays, plant, where, chemicals, withholdingPeriod, but], index) => {
    // Whole days are wanted here, and a half counts towards the later day: -3 half-days becomes
    // day -1, and -7 becomes day -3. The record comes first because its paddock and product lines
    // are built from its externalGUID. Two chemicals of one row must differ in their text, or
    // their lines would get the same identity.
    const record = landRecord(calendar, farm, `spray ${index}`, Math.ceil(halfDays / 2));
    // One test settles location, locationType and paddocks, so that they agree with each other.
    const isPlace = typeof where === 'string';
    return {
      ...record,
      schemaVersion: 2,
      plant: { name: plant },
      appliedDate: calendar.halfDay(halfDays),
      location: isPlace ? where : null,
      appliedBy: index % 4 ? 'Tāne' : 'Contractor',
      applicationMethod: 'Boom',
      locationType: isPlace ? 'Location' : 'Paddock',
      rateApplied: 2.5,
      withholdingPeriod,
      windSpeed: '5 - 10 km/hour',
      windDirection: 'North West',
      paddocks: isPlace ? [] : paddockLines(farm, record.externalGUID, where),
      products: productLines(products, farm, record.externalGUID, chemicals),
      ...but,
    } satisfies AgrichemicalApplicationV2;
  });
}

/**
 * Here the product is just a name that isn't looked up, so Other or a withdrawn one will do.
 */
function earlier(calendar: Calendar, farm: number) {
  return earlierSprays.map(([day, location, plant, product, withholdingPeriod, grazed, but], index) => {
    // The record is dated by the grazing if there was one: sprayed on day -200 and grazed on day
    // -190, it goes to landRecord with -190, while appliedDate stays at -200.
    return {
      ...landRecord(calendar, farm, `earlier spray ${index}`, grazed ?? day),
      schemaVersion: 1,
      location,
      plant: { name: plant },
      product: { name: product },
      rate: '2 L/ha',
      applicationMethod: 'Boom',
      withholdingPeriod,
      appliedBy: 'Aroha',
      appliedDate: calendar.day(day),
      ...(grazed !== undefined && { grazedDate: calendar.day(grazed) }),
      ...but,
    } satisfies AgrichemicalApplication;
  });
}
