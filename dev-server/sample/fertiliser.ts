/*
 * Builds the fertiliser products, the farms' cabinets and the applications that refer to both.
 * Products are put together once, when the module loads. Applications start as short rows of day,
 * text and paddock names, some written by hand and some generated in rounds; one function parses
 * the text, looks the product up by name and derives the paddock lines. Names tie it all together,
 * so a product renamed in one table has to be renamed in the rows, the cabinets and the list of
 * liquids too. The round generator and the row parser are exported and work for other farms as
 * well.
 */
import type { FertiliserApplication } from '../../src/records/fertiliser-application.ts';
import type { FertiliserProduct } from '../../src/records/products.ts';
import type { ServerRecord } from '../record-kinds.ts';
import type { Calendar } from './calendar.ts';
import { landRecord } from './land.ts';
import { numbered, paddockLines } from './paddocks.ts';
import { listedProduct, ownProduct, productFamily, productNamed, wholeRange } from './products.ts';
import type { SubjectSample } from './sample.ts';

/** Nitrogen, phosphorus, potassium, sulphur and calcium, in percent. */
type Nutrients = number[];

/** Names are invented, but for the two makers that lists put first. */
const commercial: [manufacturer: string, category: string, name: string, ...Nutrients][] = [
  ['Stonemere', 'Nitrogen', 'Stonemere N46', 46],
  ['Stonemere', 'Nitrogen', 'Stonemere N30 Sulphur', 30, 0, 0, 14],
  ['Stonemere', 'Nitrogen Plus', 'Stonemere N20 Potash', 20, 0, 25],
  ['Stonemere', 'Phosphate', 'Stonemere Super 9', 0, 9, 0, 11, 20],
  ['Stonemere', 'Phosphate', 'Stonemere Super 10', 0, 10, 0, 8, 18],
  ['Harrowvale Nutrients', 'Potash', 'Harrowvale K50', 0, 0, 50],
  ['Harrowvale Nutrients', 'Blends', 'Harrowvale Autumn Blend', 8.5, 6, 12, 7.5, 9],
  ['Harrowvale Nutrients', 'Blends', 'Harrowvale Spring Blend', 18, 4, 6, 5, 4],
  ['Runnel', 'Liquid', 'Runnel N31', 31.5],
  ['Stonemere', 'Nitrogen', 'Stonemere N27', 27],
];
/**
 * Variants that are plain numbers also set the nitrogen content further down, so '25' gives 25
 * percent, while words such as 'Coated' fall back to 14.
 */
const range = wholeRange({
  makers: ['Stonemere', 'Ravensdown', 'Harrowvale Nutrients', 'Ballance', 'Longacre', 'Fennimore and Sons'],
  names: {
    Nitrogen: ['Greenrush', 'Pasture Lift', 'Quickgrow'],
    'Nitrogen Plus': ['Greenrush S', 'Springboard'],
    Phosphate: ['Rootwell', 'Rockline', 'Serpentine Mix'],
    Potash: ['Cloverkeep', 'Hayback'],
    Blends: ['Effluent Block Mix', 'New Grass Mix', 'Maize Starter'],
  },
  variants: [
    ...['10', '12', '15', '18', '20', '25', '30', 'Coated', 'Fine', 'Extra', 'with Selenium', 'with Cobalt'],
    ...['with Boron', 'with Lime', '(bulk)', '(500 kg bag)'],
  ],
});
/**
 * Products with exactly these names are measured in litres/ha. The list has to stand above the
 * products, because they are built while the module loads and read it then.
 */
const liquid = ['Runnel N31', 'Seaweed Brew'];

/**
 * The variant is taken out of each product of the range and serves only as its nitrogen figure:
 * Number('(bulk)') is NaN, so 14 is used. The remainders of place merely vary the other nutrients;
 * place 10 gives 1, 10 and 3. For the commercial rows, manufacturer and category come after the
 * spread so that they replace whatever the listed product brought along.
 */
const products = [
  ...range.map(({ variant, ...product }, place) =>
    withNutrients(product, [Number(variant) || 14, place % 9, place % 13, place % 7], 'Commercial'),
  ),
  ...commercial.map(([manufacturer, category, name, ...nutrients]) => ({
    ...withNutrients(listedProduct(name), nutrients, 'Commercial'),
    manufacturer,
    category,
  })),
  {
    ...withNutrients(listedProduct('Dairy Shed Effluent'), [0.04, 0.01, 0.05], 'Effluent'),
    effluentType: 'Liquid',
  },
  { ...withNutrients(listedProduct('Pond Solids'), [0.3, 0.1, 0.2], 'Effluent'), effluentType: 'Solid' },
  withNutrients(listedProduct('Lime'), [0, 0, 0, 0, 36]),
  withNutrients(listedProduct('Poultry Litter'), [3, 1.5, 2]),
  withNutrients(ownProduct(10234, 'Seaweed Brew'), [0.5, 0.1, 1.2]),
  withNutrients(ownProduct(10234, 'Neighbour’s Compost'), [1.1]),
  withNutrients(ownProduct(20518, 'Woolshed Sweepings'), [2]),
] satisfies FertiliserProduct[];

/**
 * Reads the nutrients by position, and those left off the end count as 0: [20, 0, 25] means 20
 * nitrogen, no phosphorus, 25 potassium, and 0 for sulphur and calcium. A nutrient in the middle
 * can't be skipped, it needs its 0. Nitrogen has no default, so a list must hold at least one
 * number.
 */
function withNutrients<P extends { name: string }>(product: P, nutrients: Nutrients, subType = 'Other') {
  const [nitrogen, phosphorus = 0, potassium = 0, sulphur = 0, calcium = 0] = nutrients;
  return {
    ...product,
    subType,
    rateUnit: liquid.includes(product.name) ? 'litres/ha' : 'kg/ha',
    nitrogenPercent: nitrogen,
    phosphorusPercent: phosphorus,
    potassiumPercent: potassium,
    sulphurPercent: sulphur,
    calciumPercent: calcium,
    magnesiumPercent: 0,
  };
}

/** The farms' cabinets. Some products that were spread have been removed from them since. */
const cabinets = {
  30077: ['Stonemere N46', 'Dairy Shed Effluent', 'Harrowvale Spring Blend'],
  10234: [
    ...['Stonemere N46', 'Stonemere N30 Sulphur', 'Harrowvale Spring Blend', 'Runnel N31', 'Seaweed Brew'],
    ...['Dairy Shed Effluent', 'Pond Solids', 'Lime'],
  ],
  20518: ['Stonemere N46', 'Stonemere N27', 'Dairy Shed Effluent', 'Woolshed Sweepings'],
};

/**
 * Days count from today, with the past negative. The text is either a product's name alone or
 * "amount unit of name". A paddock written as "not X" becomes an inactive line, and the extras at
 * the end replace fields of the finished record.
 */
type Spread = [day: number, what: string, paddocks: string[], but?: ServerRecord];

/** An application for every section of the lists, and every text of paddocks and reports. */
const everyState: Spread[] = [
  [1, '60 kg/ha of Stonemere N46', ['Paddock 12'], { notes: 'Truck is booked.' }],
  [0, 'Dairy Shed Effluent', ['Paddock 7', 'Paddock 8']],
  // Both on one day.
  [-4, 'Dairy Shed Effluent', ['Paddock 2']],
  [-4, '65 kg/ha of Stonemere N30 Sulphur', ['Paddock 2', 'Paddock 4', 'not Paddock 3']],
  [-9, 'Pond Solids', ['Paddock 1'], { notes: 'From the bottom of the pond.' }],
  [-15, '14.5 t of Lime', ['River flat'], { applicationMethod: 'Aerial' }],
  [-21, '480 litres of Runnel N31', ['Paddock 5', 'Paddock 6'], { applicationMethod: 'Spreader' }],
  [-28, '35 litres/ha of Seaweed Brew', ['Paddock 9']],
  // The night paddock has no area.
  [-33, '400 kg of Stonemere Super 9', ['Night paddock', 'Paddock 10']],
  // This one was removed since.
  [-52, '150 kg/ha of Harrowvale K50', ['Pump shed', 'Paddock 11']],
  [-70, '12 t of Neighbour’s Compost', ['Paddock 3']],
  [-84, '900 litres of Seaweed Brew', ['Paddock 4']],
  [-95, '70 kg/ha of Stonemere N46', ['Paddock 1'], { active: false }],
  [-410, '55 kg/ha of Stonemere N27', ['Paddock 1', 'Paddock 2', 'Paddock 3']],
];

/** A farm's regular applications, month by month. */
const rounds = [
  '65 kg/ha of Stonemere N46',
  '250 kg/ha of Harrowvale Spring Blend',
  '70 kg/ha of Stonemere N30 Sulphur',
  '55 litres/ha of Runnel N31',
  '80 kg/ha of Stonemere N20 Potash',
  '1.8 t of Stonemere Super 10',
  '300 kg/ha of Harrowvale Autumn Blend',
];

/**
 * Goes back in time from 40 days ago: with 23 rounds 30 days apart, the last one lies 700 days
 * back. The products repeat after seven rounds.
 */
export function inRounds(paddocks: string[], count: number, daysApart: number): Spread[] {
  return Array.from({ length: count }, (_, round): Spread => {
    // Moves on by two paddocks a round and wraps at the end. Twelve paddocks give six steady
    // pairs. With three, the starts are 0, 2 and 1, and the round that starts at 2 gets a single
    // paddock, since slice stops at the end of the list.
    const first = (round * 2) % paddocks.length;
    return [-40 - daysApart * round, rounds[round % rounds.length], paddocks.slice(first, first + 2)];
  });
}

export function fertiliser(calendar: Calendar): SubjectSample {
  const twoSeasons = (paddocks: string[]) => inRounds(paddocks, 23, 30);
  // For farm 10234 these rounds are joined to the handwritten rows before the one call of
  // spreadOn. Two calls for the same farm would both number from 0 and produce the same identities
  // twice.
  const applications = [
    ...spreadOn(calendar, 10234, [...everyState, ...twoSeasons(numbered)]),
    ...spreadOn(calendar, 10871, [
      [-25, '60 kg/ha of Stonemere N46', ['Hill', 'Terrace 1']],
      // Without the size of this paddock, the farm has no figures of nitrogen.
      [-33, '90 kg/ha of Stonemere N46', ['Gully']],
    ]),
    ...spreadOn(calendar, 20518, [
      [-2, 'Dairy Shed Effluent', ['Bridge']],
      [-12, '1.2 t of Woolshed Sweepings', ['North']],
      ...twoSeasons(['North', 'East', 'Bridge']),
    ]),
  ];
  const channels = [
    'TORV_FERTILISER_PRODUCTS',
    'TORV_FERTILISER_PRODUCTS_CUSTOM',
    'TORV_FERTILISER_PRODUCT_CABINET',
  ] as const;
  // The family brings the records of the product channels; the applications are added to them
  // under a key of their own.
  const { lists, records } = productFamily(calendar, channels, products, cabinets);
  return { lists, records: { ...records, TORV_FERTILISER_APPLICATIONS: applications } };
}

/**
 * A record's identity comes from the farm and the row's index, and its paddock lines derive theirs
 * from the record. Inserting a row in the middle therefore changes the identities of all rows
 * after it, whereas adding one at the end leaves the earlier ones alone.
 */
export function spreadOn(calendar: Calendar, farm: number, rows: Spread[]) {
  return rows.map(([day, what, paddocks, but], index) => {
    const record = landRecord(calendar, farm, `fertiliser ${index}`, day);
    // '14.5 t of Lime' gives '14.5', 't' and 'Lime'. 'Dairy Shed Effluent' has no leading number,
    // so the optional group is passed over, amount and unit stay undefined and the whole text is
    // the name. Only an empty text would fail to match.
    const [, amount, unit, name] = /^(?:([\d.]+) (\S+) of )?(.+)$/.exec(what)!;
    // The unit decides which field gets the number. '60 kg/ha' sets rateApplied to 60 and leaves
    // amountApplied null; '480 litres' does the reverse, and its amountUnit is null because just
    // kg and t are kept there. Without an amount, the method of recording, both numbers and the
    // application method are null.
    const isRate = unit?.endsWith('/ha');
    return {
      ...record,
      product: { externalGUID: productNamed(products, farm, name) },
      paddocks: paddockLines(farm, record.externalGUID, paddocks),
      appliedDate: calendar.day(day),
      recordingMethod: amount ? (isRate ? 'Rate' : 'Amount') : null,
      rateApplied: isRate ? Number(amount) : null,
      amountApplied: amount && !isRate ? Number(amount) : null,
      amountUnit: unit === 'kg' || unit === 't' ? unit : null,
      applicationMethod: amount ? 'Fert Truck' : null,
      ...but,
    } satisfies FertiliserApplication;
  });
}
