/*
 * Runs the app's own services against the development record server, which they reach through
 * `FakeServer`. One test passes a record between two phones, two compare the sample data with the
 * record lists, and the last goes below the farm service to the feed API, kind by kind. The server
 * is made once for all tests, so what one test saves is still there for the next, while the test
 * bed is set up anew each time.
 */
import { TestBed } from '@angular/core/testing';

import { AppVersionService } from '@/core/device/app-version.service';
import { asNew } from '@/records/merge/edit';
import { AgrichemicalApplicationV2 } from '@/records/agrichemical-application';
import { AnimalTreatment, SickAndDiseasedRecord } from '@/records/animal-treatment';
import { DrenchTreatment } from '@/records/drench-treatment';
import { DrugCabinetEntry } from '@/records/drug-cabinet-entry';
import { DryCowTreatment } from '@/records/dry-cow-treatment';
import { FeedApplication } from '@/records/feed-application';
import { type AnyRecord } from '@/records/feed-object-base';
import { FertiliserApplication } from '@/records/fertiliser-application';
import { Paddock } from '@/records/paddock';
import { PaddockNote } from '@/records/paddock-note';
import { AgrichemicalProduct, FeedProduct, FertiliserProduct, ProductCabinetEntry } from '@/records/products';
import { recordKinds, type RecordListName, recordLists } from '@/records/record-lists';
import { TeatSalveTreatment } from '@/records/teat-salve-treatment';
import { VaccineTreatment } from '@/records/vaccine-treatment';
import { RefreshService } from '@/server/feed/refresh.service';
import { FarmService } from '@/server/farm-data/farm.service';
import { LogonService } from '@/server/session/logon.service';
import { ApiService } from '@/server/transport/api.service';

import { signOn } from '../../dev-server/api-client.ts';
import { createRecordServer } from '../../dev-server/record-server.ts';
import { FakeServer } from './fake-server';

const farm = 10234;

describe('the app before the record server', () => {
  const server = createRecordServer();

  beforeEach(async () => {
    TestBed.configureTestingModule({ providers: [new FakeServer(server).provide()] });
    await TestBed.inject(AppVersionService).initialize();
  });

  it('signs on, shows the farm, and exchanges a treatment with another phone', async () => {
    await TestBed.inject(LogonService).logon('aroha', 'totara', false);
    const farmService = TestBed.inject(FarmService);
    expect(await farmService.loadCurrentFarmDisplayName()).toBe('10234 Totara Flat');
    const [treatment] = await farmService.load('animalTreatments');

    await farmService.save('animalTreatments', asNew({ ...treatment, notes: 'mine' }));
    const tane = await signOn(server, 'tane');
    const { data } = (await tane.download('TORV_GENERIC_TREATMENTS'))['TORV_GENERIC_TREATMENTS'];
    // The download is nested by farm, then by list, then by the id of the record.
    const copy = (data as Downloaded)[farm]['animalTreatments'][treatment.externalGUID!];
    expect(copy).toMatchObject({ notes: 'mine' });

    // The copy keeps its externalGUID, so this is a change to the same record and not a second
    // one.
    await tane.save('TORV_GENERIC_TREATMENTS', { ...copy, notes: 'his' });
    // The app has to fetch the other phone's change before the list is loaded again.
    await TestBed.inject(RefreshService).refresh();
    const seen = (await farmService.load('animalTreatments')).find(
      ({ externalGUID }) => externalGUID === treatment.externalGUID,
    );
    expect(seen).toMatchObject({ notes: 'his' });
  });

  it('finds samples in every list, with all that a new record has', async () => {
    // The type asks for an entry for each list name, so a new list does not compile until it has
    // one here. Only the names of the fields matter below, not their values.
    const newRecords: Record<RecordListName, object> = {
      animalTreatments: new AnimalTreatment(farm),
      sickAndDiseased: new SickAndDiseasedRecord(farm),
      drugCabinetEntries: new DrugCabinetEntry(farm, 'drug', 'category'),
      dryCowTreatments: new DryCowTreatment(farm),
      drenchTreatments: new DrenchTreatment(farm),
      teatSalveTreatments: new TeatSalveTreatment(farm),
      vaccineTreatments: new VaccineTreatment(farm),
      mhcFarmData: { mhcRecordPK: {}, content: {}, version: 1 },
      fepActions: { actionName: '', sourceStatus: '' },
      paddocks: new Paddock(farm),
      allPaddockNotes: new PaddockNote(farm),
      fertiliserApplications: new FertiliserApplication(farm),
      feedApplications: new FeedApplication(farm),
      agrichemicalApplicationsV2: new AgrichemicalApplicationV2(farm),
      agrichemicalApplications: { externalGUID: '', active: true, farm: {} },
      fertiliserProductsCustom: new FertiliserProduct(farm),
      feedProductsCustom: new FeedProduct(farm),
      agrichemicalProductsCustom: new AgrichemicalProduct(farm),
      productCabinetEntries: new ProductCabinetEntry(farm, 'product'),
      feedProductCabinetEntries: new ProductCabinetEntry(farm, 'product'),
      agrichemicalProductCabinetEntries: new ProductCabinetEntry(farm, 'product'),
      allPaddocks: new Paddock(farm),
      animalTreatmentsOrSickAndDiseased: { animalKestrow: {} },
      feedDockets: { invoiceDate: 0 },
      // The co-operative's own products belong to no farm.
      fertiliserProducts: { name: '' },
      feedProducts: { name: '' },
      agrichemicalProducts: { name: '' },
    };
    await TestBed.inject(LogonService).logon('aroha', 'totara', false);
    for (const list of Object.keys(recordLists) as RecordListName[]) {
      const samples: AnyRecord[] = await TestBed.inject(FarmService).load(list);
      // A field counts as present even when its value is null, but it has to be there in every
      // sample and not just in one.
      const lacking = Object.keys(newRecords[list]).filter((field) => !samples.every((one) => field in one));
      // An empty list would lack nothing, because `every` is true for no samples, so emptiness is
      // checked as well. The list name stands on both sides only to show up in a failure.
      expect({ list, isEmpty: !samples.length, lacking }).toEqual({ list, isEmpty: false, lacking: [] });
    }
  });

  it('finds every paddock and product that the samples name', async () => {
    await TestBed.inject(LogonService).logon('aroha', 'totara', false);
    // Inactive records are loaded too, since a sample may still name a paddock or product that is
    // no longer active.
    const lists = (Object.keys(recordLists) as RecordListName[]).map((list) =>
      TestBed.inject(FarmService).load(list, { includeInactive: true }),
    );
    const records = (await Promise.all<AnyRecord[]>(lists)).flat();
    const identities = new Set(records.map(({ externalGUID }) => externalGUID));
    // Searching the JSON text finds references at any depth. The last alternative matches a nested
    // product only if externalGUID is its first key, and null or empty references do not match.
    const names = /"(?:paddockExternalGUID|productExternalGUID|product":{"externalGUID)":"([^"]+)"/g;
    const named = [...JSON.stringify(records).matchAll(names)].map(([, externalGUID]) => externalGUID);
    // Without this lower bound, a pattern that matched nothing would let the next check pass.
    expect(named.length).toBeGreaterThan(300);
    expect(named.filter((externalGUID) => !identities.has(externalGUID))).toEqual([]);
  });

  it('saves every kind of record by the methods, and finds it at the places, that the server knows', async () => {
    const api = TestBed.inject(ApiService);
    const { token } = await signOn(server, 'tane');
    for (const kind of recordKinds.values()) {
      const { channel, methodName, methodNameBatch, apiProperty, getExternalObjectId } = kind;
      // A kind without a method name has nothing to save by.
      if (!methodName) continue;
      // Hygiene data is identified by farm and date, so the index serves as a date to tell the two
      // records apart. Other kinds get their externalGUID. The farm is given in both shapes,
      // directly and within animalKestrow, so that one literal does for all kinds.
      const records = ['one', 'two'].map((externalGUID, month) => ({
        ...(channel === 'TORV_MHC_DATA' ? { mhcRecordPK: { farmID: farm, date: month } } : { externalGUID }),
        farm: { idFarmLogical: farm },
        animalKestrow: { farm: { idFarmLogical: farm } },
      }));
      const single = { name: methodName, object: records[0], returnTargetObject: true };
      const batch = { name: methodNameBatch!, objects: records, returnTargetObject: true };
      // The first record goes out twice where there is a batch method, so saving a record again
      // under the same id must not be an error.
      const methods = methodNameBatch ? [single, batch] : [single];
      const payloads = methods.map((method) => ({ channel, method }));
      const { payload } = await api.feedPost(token, payloads);
      // Expects exactly one answer for each method, none with an error.
      expect(payload.map(({ error }) => error)).toEqual(methods.map(() => undefined));

      const { feeds } = await api.feedList(token, null, [channel], []);
      const data = feeds![channel]!.data as Downloaded & { farms: Downloaded };
      // Some channels keep their farms under `farms`, others directly at the top.
      const ofFarm = (data.farms ?? data)[farm];
      // A kind with an `apiProperty` has a list of that name within the farm; otherwise the farm's
      // entry is itself the list.
      const kept = apiProperty ? ofFarm[apiProperty] : ofFarm;
      // The path is an array so that the id is taken as one key, even if it contains dots.
      expect(kept).toHaveProperty([getExternalObjectId(records[0] as AnyRecord)]);
    }
  });
});

/**
 * Records by farm, then by list, then by id.
 */
type Downloaded = Record<string, Record<string, Record<string, AnyRecord>>>;
