/*
 * Checks that one odd record in any of the farm's land lists does not make a screen throw. A small
 * sound farm has one record in each list. The test swaps the record of one list for each of its
 * odd variants in turn, after a trip through JSON and migration, and hands the farm to the
 * function that runs the lists, pages, reports and timeline. What they produce is not compared
 * with anything: only an exception counts as a failure.
 */
import { tab } from '@/components/record-list/record-tabs';
import { docketLines, docketSection, docketStanding } from '@/features/feeds/dockets';
import { feedPage, feedSections } from '@/features/feeds/feed-records';
import { fertiliserPage, fertiliserTabs } from '@/features/fertiliser/applications';
import { estimatesOf, totalsOf } from '@/features/fertiliser/nutrients';
import { paddockSection } from '@/features/paddocks/paddock-list';
import { noteOn, notePage } from '@/features/paddocks/paddock-notes';
import { paddockPage } from '@/features/paddocks/paddock-page';
import { landReports } from '@/features/reports/land-reports';
import { type RangeReport } from '@/features/reports/report';
import { periodOf } from '@/features/reports/report-period';
import { agrichemicalProducts as chemicalFamily } from '@/features/products/agrichemical-products';
import { feedProducts as feedFamily } from '@/features/products/feed-products';
import { fertiliserProducts as fertiliserFamily } from '@/features/products/fertiliser-products';
import { cabinetSections, removalFrom } from '@/features/products/product-cabinet';
import { type ProductFamily } from '@/features/products/product-family';
import { productSearch } from '@/features/products/product-picker';
import { earlierSprayPage } from '@/features/sprays/earlier-sprays';
import { sprayHistory } from '@/features/sprays/spray-history';
import { sprayPage } from '@/features/sprays/sprays';
import { type AgrichemicalApplication } from '@/records/agrichemical-application';
import { migrateObject } from '@/records/data-migration';
import { type AnyRecord } from '@/records/feed-object-base';
import { paddockSummaries } from '@/features/land/paddock-summaries';
import { type FeedDocket } from '@/records/feed-docket';
import {
  type AgrichemicalProduct,
  type FeedProduct,
  type FertiliserProduct,
  ProductCabinetEntry,
} from '@/records/products';
import { kindOf } from '@/records/record-lists';
import { grazed, ofProduct, onPaddock, paddock, product, spread, sprayed } from '@/testing/land';
import { oddOnes } from '@/testing/odd-records';
import { readTab } from '@/testing/record-tabs';
import { halfDay, nowIs } from '@/testing/treatments';

import { type LoadedRow } from './diary-kind';
import { feeds } from './kinds/feeds';
import { fertiliser } from './kinds/fertiliser';
import { sprays } from './kinds/sprays';
import { timelineOf } from './timeline';

/**
 * The sample records are dated 3 to 5 June, so they lie at most a few days before this moment.
 */
const now = nowIs('5 Jun 16:30');
/**
 * Has a location in words and a single product, where the V2 sprays have paddocks and a list of
 * products. The spray history takes both shapes, but each has its own page.
 */
const earlierSpray: AgrichemicalApplication = {
  externalGUID: 'earlier',
  active: true,
  farm: { idFarmLogical: 100 },
  schemaVersion: 1,
  location: 'Race',
  plant: { name: 'Dock' },
  product: { name: 'Oil' },
  withholdingPeriod: 3,
  appliedDate: halfDay('3 Jun AM'),
};
/**
 * The names agree across the lists: 'North', 'Hay', 'Urea' and 'Oil' each occur as a record of
 * their own and in the records that refer to them. Keep it so, or lookups find nothing and the
 * code behind them is not reached. Rate, unit and percentage give the nutrients something to work
 * on: 46% of 60 kg/ha is 27.6 kg/ha of nitrogen.
 */
const farm = {
  feedApplications: [
    Object.assign(grazed('1/2 of North', '5 Jun'), { products: [ofProduct('2 Bales of Hay')] }),
  ],
  fertiliserApplications: [
    Object.assign(spread('Urea', [onPaddock('North')], '3 Jun'), {
      recordingMethod: 'Rate',
      rateApplied: 60,
    }),
  ],
  agrichemicalApplicationsV2: [
    Object.assign(sprayed([onPaddock('North')], '3 Jun AM', 3), { products: [ofProduct('1 Litres of Oil')] }),
  ],
  agrichemicalApplications: [earlierSpray],
  allPaddocks: [paddock('North', { blockArea: 2 })],
  allPaddockNotes: [Object.assign(noteOn(paddock('North')), { date: halfDay('4 Jun AM'), notes: 'Wet' })],
  feedProducts: [product<FeedProduct>('Hay')],
  fertiliserProducts: [product<FertiliserProduct>('Urea', { rateUnit: 'kg/ha', nitrogenPercent: 46 })],
  agrichemicalProducts: [product<AgrichemicalProduct>('Oil')],
  feedProductCabinetEntries: [new ProductCabinetEntry(100, 'Hay')],
  productCabinetEntries: [new ProductCabinetEntry(100, 'Urea')],
  agrichemicalProductCabinetEntries: [new ProductCabinetEntry(100, 'Oil')],
  feedDockets: [
    {
      deliveryReference: 'FD-1',
      invoiceDate: halfDay('3 Jun AM'),
      distributor: 'Pellowby Feeds',
      items: [
        {
          id: 1,
          lineNumber: 1,
          parentLineNumber: null,
          isVisible: true,
          productDescription: 'Winter Nuts',
          quantity: 2.5,
          unitCode: 'TNE',
        },
      ],
    } as FeedDocket,
  ],
};
/**
 * Taken from the sample, so the compiler refuses a list name in the test's table that the sample
 * lacks. It does not notice a list that is missing from the table.
 */
type Farm = typeof farm;

/**
 * Calls what the land screens call and drops the results. The first exception ends it and reaches
 * the test, so a new land screen is only covered once it is called here.
 */
function show(land: Farm) {
  const { allPaddocks: paddocks, feedProducts, fertiliserProducts, agrichemicalProducts } = land;
  const { feedApplications, fertiliserApplications, agrichemicalApplicationsV2: current } = land;
  readTab(tab('', ...feedSections([feedApplications, paddocks, feedProducts, []])));
  for (const feed of feedApplications) {
    feedPage(feed, { paddocks, products: feedProducts, cabinet: [] });
  }
  fertiliserTabs([fertiliserApplications, paddocks, fertiliserProducts, []]).map(readTab);
  for (const application of fertiliserApplications) {
    fertiliserPage(application, { paddocks, products: fertiliserProducts, cabinet: [] });
    totalsOf(application, paddocks);
    // The first product is the odd one while 'fertiliserProducts' is tested, and the sound Urea
    // otherwise.
    estimatesOf(application, fertiliserProducts[0], paddocks);
  }
  readTab(
    tab('', ...sprayHistory([land.agrichemicalApplications, current, paddocks, agrichemicalProducts, []])),
  );
  for (const spray of current)
    sprayPage(spray, { paddocks, products: agrichemicalProducts, cabinet: [] }, now);
  for (const spray of land.agrichemicalApplications) earlierSprayPage(spray, now);

  // The three families have different product types; the cast lets one loop serve them all. Each
  // family names the two lists of the farm that belong to it.
  for (const family of [feedFamily, fertiliserFamily, chemicalFamily] as unknown as ProductFamily[]) {
    const lists = { products: land[family.products], cabinet: land[family.cabinet] };
    readTab(tab('', ...cabinetSections(family.list, removalFrom(family), lists.cabinet, lists.products)));
    // The first call only prepares the search, so it has to be called again with a text. The
    // letters 'ha' occur in 'Hay', but not in 'Urea' or 'Oil'.
    productSearch(family.picker, lists, undefined)('ha');
  }
  readTab(tab('', docketSection(land.feedDockets)));
  // Turning the array into a string also turns the values inside it into text.
  for (const docket of land.feedDockets) String([docketStanding(docket), docketLines(docket)]);

  const summaries = paddockSummaries(
    [paddocks, feedApplications, fertiliserApplications, current, fertiliserProducts],
    now,
  );
  for (const sortType of ['paddock-name', 'last-grazed'] as const) {
    readTab(tab('', paddockSection(summaries, { sortType, ascending: true })));
  }
  for (const one of paddocks) paddockPage(one, land, now);
  for (const note of land.allPaddockNotes) notePage(note, land);

  for (const report of landReports.charts as readonly RangeReport<AnyRecord, keyof Farm>[]) {
    const { groups } = report.view(land, periodOf('3months', now), now);
    // The view only hands over the function that makes a row, so it must be called for each record
    // to be tested.
    for (const { records, row } of groups) records.map(row);
  }

  const everything = land as unknown as LoadedRow['farm'];
  // The timeline leaves out records without a recent change, so each copy is stamped with the
  // present time. The stamp comes after the spread and thus replaces an odd one too.
  const changed = (records: object[]) => records.map((record) => ({ ...record, lastUpdatedDate: now.time }));
  const diary: LoadedRow[] = [
    { row: feeds, records: changed(feedApplications), farm: everything },
    { row: fertiliser, records: changed(fertiliserApplications), farm: everything },
    { row: sprays, records: changed(current), farm: everything },
  ];
  timelineOf(diary, () => '', now);
}

it.each<keyof Farm>([
  'feedApplications',
  'fertiliserApplications',
  'agrichemicalApplicationsV2',
  'agrichemicalApplications',
  'allPaddocks',
  'allPaddockNotes',
  'feedProducts',
  'fertiliserProducts',
  'agrichemicalProducts',
  'feedProductCabinetEntries',
  'productCabinetEntries',
  'agrichemicalProductCabinetEntries',
  'feedDockets',
])('shows the land when one of its %s is odd', (list) => {
  // A warning about an odd record is no failure here and would only clutter the output.
  vi.spyOn(console, 'warn').mockReturnValue();
  const failures: string[] = [];
  for (const odd of oddOnes(farm[list][0])) {
    // Parsing this text gives the screens a fresh object, without fields that were undefined, and
    // leaves the shared sample untouched. The text also shows in the failure which variant caused
    // it.
    const came = JSON.stringify(odd);
    try {
      show({ ...farm, [list]: [migrateObject(JSON.parse(came), kindOf(list), 100)] });
    } catch (error) {
      failures.push(`${error} ${came}`);
    }
  }
  // Failures are gathered first, so one run shows every variant that breaks a screen.
  expect(failures).toEqual([]);
});
