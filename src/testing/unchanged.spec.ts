/*
 * Checks that opening a saved record in its form and saving it at once leaves the record's values
 * as they were. For each list it loads the records from an in-process server, walks every record
 * through its form up to "Save", waits for the saves and loads the list again to compare. A second
 * run changes the units and categories of the products first, so that a form which reads them from
 * the product instead of the record is caught. Phone and server share one faked clock.
 */
import { TestBed } from '@angular/core/testing';

import { OfferedPaddocksComponent } from '@/features/paddocks/offered-paddocks.component';
import { SaveRunner } from '@/actions/save-runner';
import { wayTo, type WayTo } from '@/navigation/way-to';
import { type AnyRecord } from '@/records/feed-object-base';
import { type FeedProduct, type FertiliserProduct } from '@/records/products';
import { type RecordListName, type RecordsOf } from '@/records/record-lists';
import { FarmService } from '@/server/farm-data/farm.service';

import { createRecordServer } from '../../dev-server/record-server.ts';
import { type Sample } from '../../dev-server/sample/sample.ts';
import { sampleAt } from '../../dev-server/sample/whole-sample.ts';
import { farmTime } from './farm-time';
import { TestApp, stubBrowser } from './season/test-app';

/** The form that edits a record of each list. */
const forms: { readonly [N in RecordListName]?: (record: RecordsOf<N>[number]) => WayTo } = {
  animalTreatments: (treatment) => wayTo('AddTreatmentPage', { treatment }),
  sickAndDiseased: (treatment) => wayTo('AddSickAndDiseasedPage', { treatment }),
  dryCowTreatments: (treatment) => wayTo('AddDryCowTreatmentPage', { treatment }),
  drenchTreatments: (treatment) => wayTo('AddDrenchPage', { treatment }),
  teatSalveTreatments: (treatment) => wayTo('AddTeatSalveTreatmentPage', { treatment }),
  vaccineTreatments: (treatment) => wayTo('AddVaccinePage', { treatment }),
  paddocks: (paddock) => wayTo('AddPaddockPage', { paddock }),
  allPaddockNotes: (note) => wayTo('AddPaddockNotePage', { note }),
  fertiliserApplications: (application) => wayTo('AddFertiliserPage', { application }),
  feedApplications: (application) => wayTo('AddFeedPage', { application }),
  agrichemicalApplicationsV2: (application) => wayTo('AddAgrichemicalV2Page', { application }),
  fertiliserProductsCustom: (product) => wayTo('AddFertiliserProductPage', { product }),
  feedProductsCustom: (product) => wayTo('AddFeedProductPage', { product }),
  agrichemicalProductsCustom: (product) => wayTo('AddAgrichemicalProductPage', { product }),
};
/**
 * The lists under test follow from the forms above, so a list added there is tested without
 * further changes.
 */
const all = Object.keys(forms) as RecordListName[];

type AnyProduct = Partial<FertiliserProduct & FeedProduct>;
/**
 * Each value leads to a different one, so a change is certain for the values named here. Bales
 * become kgDM, kgDM become Square Metres, and those become Bales again.
 */
const others: Record<string, string> = {
  ...{ 'kg/ha': 'litres/ha', 'litres/ha': 'kg/ha', kg: 'Litres', Litres: 'kg' },
  ...{ Bales: 'kgDM', kgDM: 'Square Metres', 'Square Metres': 'Bales' },
  ...{ Grazed: 'Harvested and Stored', 'Harvested and Stored': 'Grazed' },
};

/** The sample, but each product has another unit or category since the record was saved. */
function withOtherProducts({ records, lists, ...sample }: Sample): Sample {
  // A value without an entry, or a missing one, is returned as it was.
  const other = (said?: string | null) => others[said ?? ''] ?? said;
  const change = (product: AnyProduct) => ({
    ...product,
    rateUnit: other(product.rateUnit),
    unit: other(product.unit),
    category: other(product.category),
  });
  const changed = <T>(channels: Record<string, T>) =>
    Object.fromEntries(
      Object.entries(channels).map(([channel, products]) => {
        // Matches channels where "_PRODUCTS" ends the name or is followed by an underscore. Other
        // channels keep their records, so products and the applications that used them drift
        // apart.
        const isIt = /_PRODUCTS(_|$)/.test(channel);
        return [channel, isIt ? ((products as AnyProduct[]).map(change) as T) : products];
      }),
    );
  return { ...sample, records: changed(records), lists: changed(lists) };
}

const notedOnSave = ['lastUpdatedUser', 'lastUpdatedDate', 'lastChanged', 'entered', 'updatedLocally'];

/** The record's own values. Null counts as missing, and bookkeeping is left out. */
function answersOf(record: object): unknown {
  const isSaid = (field: string, value: unknown) => value !== null && !notedOnSave.includes(field);
  // The replacer runs at every depth, so nulls and bookkeeping inside nested objects are dropped
  // too: { a: null, b: 1, entered: 5 } becomes { b: 1 }. In an array JSON writes a dropped element
  // as null, so positions stay the same.
  return JSON.parse(JSON.stringify(record, (field, value) => (isSaid(field, value) ? value : undefined)));
}

it.each([
  ['', (sample: Sample) => sample, all],
  [', though products have changed', withOtherProducts, all.filter((name) => name.includes('Applications'))],
])(
  'a form that is saved as it was opened changes nothing%s',
  async (_, change, names) => {
    // Only Date is faked. Timers stay real, since the app's own waiting depends on them.
    vi.useFakeTimers({ now: farmTime('2026-10-14 08:00'), toFake: ['Date'] });
    await stubBrowser();
    // The component stays in place but renders nothing. The override has to come before anything
    // creates the component.
    TestBed.overrideComponent(OfferedPaddocksComponent, { set: { template: '', imports: [] } });
    await TestBed.compileComponents();
    const time = () => Date.now();
    const server = createRecordServer({ clock: { time }, sample: change(sampleAt(time())) });
    const phone = new TestApp('aroha', server, time);
    await phone.start('totara');
    phone.leftOpen.close();
    // jsdom can't scroll.
    const content = customElements.get('ion-content')!.prototype as { scrollToTop: unknown };
    content.scrollToTop = async () => undefined;

    // The faked clock stands still unless it is set, so without this step the saves would happen
    // at the very moment the sample was made.
    vi.setSystemTime(Date.now() + 60_000);
    // The spy still calls the real method. It only counts the saves and keeps their promises.
    const saves = vi.spyOn(phone.get(SaveRunner), 'run');
    for (const name of names) {
      const load = async () => (await phone.get(FarmService).load(name)) as AnyRecord[];
      const records = await load();
      for (const record of records) {
        // The form gets a copy, because a form that changed its record in place would also change
        // the "before" side of the comparison below.
        const form = await phone.open((forms[name] as (record: AnyRecord) => WayTo)(structuredClone(record)));
        // A form may have several steps; each needs to settle before the next can be taken.
        while (form.goOn() !== 'Save') await phone.settle();
        form.close();
        await phone.settle();
      }
      // Without this count, a form that refused to save would pass as one that changed nothing. An
      // empty list passes with zero saves.
      expect(saves, name).toHaveBeenCalledTimes(records.length);
      // Saving goes on after the form has closed, so the list is loaded again only once these
      // promises are done. One that rejects fails the test.
      await Promise.all(saves.mock.results.map(({ value }) => value as Promise<void>));
      // Clears the count and the results for the next list, while the spy stays in place.
      saves.mockClear();
      const saved = await load();
      expect(saved.map(answersOf), name).toEqual(records.map(answersOf));
    }
    expect(phone.alerts).toEqual([]);
    phone.end();
  },
  120_000,
);
