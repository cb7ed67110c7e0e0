import { TestBed } from '@angular/core/testing';

import { AppError } from '@/core/errors/app-error';
import { type TreatmentDose } from '@/records/herd-treatments/herd-treatment';
import { asNew } from '@/records/merge/edit';
import { asOwn } from '@/records/merge/two-treatments';
import { type AgrichemicalApplicationV2 } from '@/records/agrichemical-application';
import { AnimalTreatment } from '@/records/animal-treatment';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type AnyRecord } from '@/records/feed-object-base';
import { kindOf, type RecordListName } from '@/records/record-lists';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { type FeedPostPayload, type FeedUpdateType } from '@/server/transport/server-messages';
import { type FakeServer } from '@/testing/fake-server';
import { emptyDevice, signIn } from '@/testing/signed-in';
import { found, halfDay, treated } from '@/testing/treatments';

import { FarmService } from './farm.service';
import { QueueBackup } from './queue-backup';
import { type RecordMap } from './record-transaction';
import { RecordStore } from './record-store';

const farm = { idFarmLogical: 100 };
/** A drench as another device has left it on the server. */
const fromServer = (mobName: string, lastChanged: number) =>
  ({
    externalGUID: 'D',
    active: true,
    farm,
    mobName,
    id: 1,
    lastChanged,
    lastUpdatedUser: 9,
    lastUpdatedDate: 9,
  }) as unknown as DrenchTreatment;

const [drenches, treatments] = [kindOf('drenchTreatments'), kindOf('animalTreatments')];
let server: FakeServer;
let farmService: FarmService;
let store: RecordStore;

beforeEach(async () => {
  server = await emptyDevice();
  await signIn();
  farmService = TestBed.inject(FarmService);
  store = TestBed.inject(RecordStore);
});

const download = (records: RecordMap, updateType: FeedUpdateType, requestedAt = store.newsCount()) =>
  store.storeDownload(drenches, 100, records, updateType, requestedAt);
const mobs = async () =>
  Object.fromEntries(
    Object.entries(await store.loadRecords(drenches, 100)).map(([identity, record]) => [
      identity,
      (record as { mobName?: string }).mobName,
    ]),
  );

it('replaces a farm’s records with all of them, or adds those that have changed', async () => {
  await download({ D: fromServer('Heifers', 1), E: fromServer('Bulls', 1) }, 'FULL');
  await download({ D: fromServer('Cows', 2) }, 'INCREMENTAL');
  expect(await mobs()).toEqual({ D: 'Cows', E: 'Bulls' });
  await download({ D: fromServer('Calves', 3) }, 'FULL');
  expect(await mobs()).toEqual({ D: 'Calves' });
});

it('finds a farm’s first record, also when it is saved and sent at the same time', async () => {
  const storage = TestBed.inject(SessionStorageService);
  const load = storage.loadValues.bind(storage);
  vi.spyOn(storage, 'loadValues').mockImplementationOnce(async (keys) => {
    const values = await load(keys);
    await farmService.save('drenchTreatments', asNew(fromServer('Heifers', 1)));
    return values as never[];
  });
  expect(await mobs()).toEqual({ D: 'Heifers' });
});

describe('what is left to do with treatments', () => {
  const key = 'feed:TORV_GENERIC_TREATMENTS:100';
  const treatment = (externalGUID: string, status: string) =>
    ({
      externalGUID,
      active: true,
      status,
      animalKestrow: { farm, animal: { animalCode: externalGUID } },
    }) as AnimalTreatment;
  const [treated, returned] = [treatment('A', 'Treating'), treatment('B', 'Completed')];

  it.each([
    ['that were stored before they were told apart', { [key]: { A: treated, B: returned } }],
    ['that were told apart by earlier rules', { [key]: { B: returned }, [`${key}:settled`]: { A: treated } }],
  ])('is found among records %s', async (_how, values) => {
    const storage = TestBed.inject(SessionStorageService);
    const settled = `${key}:settled` in values && { feedVersion: 1, abridged: [] };
    for (const [key, animalTreatments] of Object.entries(values)) {
      await storage.saveValue(key, { farmId: 100, animalTreatments, ...(settled && { settled }) });
    }
    const open = async () => Object.keys(await store.loadOpenRecords(treatments, 100)).sort();
    expect(await open()).toEqual(['A', 'B']);

    await farmService.saveUnlessRefused('animalTreatments', [asNew(treatment('C', 'Withholding'))]);
    expect(await open()).toEqual(['A', 'C']);
    expect(Object.keys(await store.loadRecords(treatments, 100)).sort()).toEqual(['A', 'B', 'C']);
  });

  it('includes meat that is withheld', async () => {
    const sinceYesterday = (meatWithholdingPeriod: number) => ({
      treatmentStartDate: Date.now() - 24 * 60 * 60_000,
      meatWithholdingPeriod,
    });
    const withheld = { ...returned, ...sinceYesterday(10) } as AnimalTreatment;
    const clear = { ...treatment('C', 'Completed'), ...sinceYesterday(0) } as AnimalTreatment;
    await store.storeDownload(treatments, 100, { B: withheld, C: clear }, 'FULL', 0);
    expect(Object.keys(await store.loadOpenRecords(treatments, 100))).toEqual(['B']);

    // The clock is ahead, and then set right.
    const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 20 * 24 * 60 * 60_000);
    await store.storeDownload(treatments, 100, { B: withheld, C: clear }, 'FULL', 0);
    expect(Object.keys(await store.loadOpenRecords(treatments, 100))).toEqual([]);
    clock.mockRestore();
    expect(Object.keys(await store.loadOpenRecords(treatments, 100))).toContain('B');
  });

  it('is not hidden for long among what was done meanwhile', async () => {
    const open = async () => Object.keys(await store.loadOpenRecords(treatments, 100));
    await store.storeDownload(treatments, 100, { A: treated, B: returned }, 'FULL', 0);
    await farmService.save('animalTreatments', asNew({ ...returned, status: 'Treating' }));
    expect((await open()).sort()).toEqual(['A', 'B']);

    server.offline = true;
    for (let cow = 0; cow < 150; cow++) {
      await farmService.save('animalTreatments', asNew(treatment(`cow ${cow}`, 'Completed')));
    }
    expect((await open()).length).toBeLessThan(60);
    expect(Object.keys(await store.loadRecords(treatments, 100))).toHaveLength(152);
  });
});

it.each([
  ['drenchTreatments', { farm, treatmentDoses: '' }],
  ['agrichemicalApplicationsV2', { farm, paddocks: {} }],
  ['mhcFarmData', { mhcRecordPK: { farmID: 100, date: 5 }, content: { checks: null } }],
  ['mhcFarmData', { mhcRecordPK: { farmID: 100, date: 5 }, content: {} }],
  ['animalTreatments', { animalKestrow: { farm }, treatmentDoses: [null] }],
  ['mhcFarmData', { mhcRecordPK: { farmID: 100, date: 5 }, content: { checks: [null] } }],
] as const)('saves and downloads a %s that came with holes', async (name, fields) => {
  const kind = kindOf(name);
  const record = () => structuredClone({ externalGUID: 'T', active: true, ...fields }) as AnyRecord;
  const identity = kind.getExternalObjectId(record());
  const downloadIt = (lastChanged: number) =>
    store.storeDownload(kind, 100, { [identity]: { ...record(), lastChanged } }, 'FULL', store.newsCount());
  await downloadIt(1);
  await farmService.save(name as RecordListName, asNew(record()));
  await downloadIt(9);
  expect(await store.loadRecords(kind, 100)).toMatchObject({ [identity]: { lastChanged: 9 } });
});

describe('of a drench of which the server sends only a part', () => {
  const entered = () =>
    ({
      externalGUID: 'D',
      active: true,
      farm,
      mobName: 'Heifers',
      treatmentDoses: [{ externalGUID: 'A' }],
    }) as DrenchTreatment;
  const stored = async () => (await store.loadRecords(drenches, 100))['D'];
  const answer = (part: object) =>
    server.answer<{ payloads: FeedPostPayload[] }>('/v2/Feed/Post', ({ payloads }) => ({
      responseCode: '0',
      payload: payloads.map(({ method }) => ({
        successful: true,
        result: { object: { ...method.object, id: 1, lastChanged: 8, ...part } },
      })),
    }));

  it('all stays that was entered, and is sent once more', async () => {
    answer({ mobName: null, treatmentDoses: null });
    expect(await farmService.save('drenchTreatments', asNew(entered()))).toMatchObject(entered());
    expect(await stored()).toMatchObject({ ...entered(), lastChanged: 8 });
    answer({});
    await farmService.submitQueuedRecords();
    const [, { payloads }] = server.requestsTo('/v2/Feed/Post') as { payloads: FeedPostPayload[] }[];
    expect(payloads[0].method.object).toMatchObject(entered());
    expect(await farmService.hasQueuedChanges()).toBe(false);
  });

  it('all stays, too, when the server never gives it back, and nothing waits for ever', async () => {
    const withheld = () => ({ ...entered(), milkingWithholdingPeriod: 10 });
    answer({ treatmentDoses: null, milkingWithholdingPeriod: undefined });
    await farmService.save('drenchTreatments', asNew(withheld()));
    await farmService.submitQueuedRecords();
    await farmService.submitQueuedRecords();
    expect(server.requestsTo('/v2/Feed/Post')).toHaveLength(2);
    expect(await farmService.hasQueuedChanges()).toBe(false);
    const copy = { ...entered(), notes: 'Left hind', lastChanged: 1e9, lastUpdatedDate: 1e12 };
    await download({ D: copy as AnyRecord }, 'INCREMENTAL');
    expect(await stored()).toMatchObject({ ...withheld(), notes: 'Left hind' });
  });

  it('nothing is sent back that came from the server', async () => {
    await download({ D: { ...entered(), lastChanged: 5 } }, 'FULL');
    await download(
      { D: { ...entered(), mobName: null, treatmentDoses: null, lastChanged: 5 } as unknown as AnyRecord },
      'FULL',
    );
    expect(await stored()).toMatchObject(entered());
    expect(await farmService.hasQueuedChanges()).toBe(false);
  });

  it('the rest comes with a later download, also where it was not said who had saved it', async () => {
    answer({ method: null, lastUpdatedUser: null });
    const drench = { ...entered(), method: 'Oral' };
    await farmService.save('drenchTreatments', asNew(drench));
    expect(await stored()).toMatchObject({ method: null });
    await download({ D: { ...drench, id: 1, lastChanged: 8 } }, 'FULL');
    expect(await stored()).toMatchObject({ method: 'Oral' });
    expect(await farmService.hasQueuedChanges()).toBe(false);
  });
});

it.each<[RecordListName, string]>([
  ['animalTreatments', 'milkingWithholdingPeriod'],
  ['animalTreatments', 'meatWithholdingPeriod'],
  ['drenchTreatments', 'milkingWithholdingPeriod'],
  ['dryCowTreatments', 'onceCalvedMilkingWithholdingPeriod'],
  ['teatSalveTreatments', 'milkingWithholdingPeriod'],
  ['vaccineTreatments', 'meatWithholdingPeriod'],
  ['agrichemicalApplicationsV2', 'withholdingPeriod'],
  ['agrichemicalApplications', 'withholdingPeriod'],
])(
  'keeps a record of %s withheld when the server answers without its %s, and sends it again',
  async (name, field) => {
    const kind = kindOf(name);
    const record = {
      ...{ externalGUID: 'A', active: true, farm, animalKestrow: { farm } },
      ...{ milkingWithholdingType: 'Days', milkingFrequency: 'Twice a Day', [field]: 10 },
    } as AnyRecord;
    const sent: AnyRecord[] = [];
    server.answer<{ payloads: FeedPostPayload[] }>('/v2/Feed/Post', ({ payloads: [{ method }] }) => {
      sent.push(method.object as AnyRecord);
      const object = { ...method.object, id: 1, lastChanged: 8, [field]: undefined };
      return { responseCode: '0', payload: [{ successful: true, result: { object } }] };
    });
    await farmService.save(name, asNew(record));
    await farmService.submitQueuedRecords();
    expect(await store.loadRecords(kind, 100)).toMatchObject({ A: { [field]: 10 } });
    expect(sent).toMatchObject([{ [field]: 10 }, { [field]: 10, id: 1 }]);
    expect(await farmService.hasQueuedChanges()).toBe(false);
  },
);

it.each<Partial<AnimalTreatment>>([
  { extendWhpBy24Hrs: 'Yes' },
  { numberOfDoses: 3 },
  { animalKestrow: treated('7').animalKestrow },
  { status: 'Withholding', lastTreatmentDate: halfDay('7 Jun AM') },
])('keeps a cow withheld as long as was entered when the answer lacks %o', async (entered) => {
  const lost = Object.fromEntries(Object.keys(entered).map((field) => [field, null]));
  server.answer<{ payloads: FeedPostPayload[] }>('/v2/Feed/Post', ({ payloads: [{ method }] }) => {
    const object = { ...method.object, id: 1, lastChanged: 8, ...lost };
    return { responseCode: '0', payload: [{ successful: true, result: { object } }] };
  });
  await farmService.save('animalTreatments', asNew(treated('7', entered)));
  expect(await farmService.load('animalTreatments')).toMatchObject([entered]);
});

it.each([{ paddockExternalGUID: null }, { active: false }])(
  'keeps stock off a paddock when the answer has %o in its line',
  async (lost) => {
    const line = { externalGUID: 'line', active: true, paddockExternalGUID: 'North' };
    const spray = { externalGUID: 'A', active: true, farm, withholdingPeriod: 7, paddocks: [line] };
    server.answer<{ payloads: FeedPostPayload[] }>('/v2/Feed/Post', ({ payloads: [{ method }] }) => {
      const object = { ...method.object, id: 1, lastChanged: 8, paddocks: [{ ...line, ...lost }] };
      return { responseCode: '0', payload: [{ successful: true, result: { object } }] };
    });
    await farmService.save(
      'agrichemicalApplicationsV2',
      asNew(spray as unknown as AgrichemicalApplicationV2),
    );
    expect(await farmService.load('agrichemicalApplicationsV2')).toMatchObject([{ paddocks: [line] }]);
  },
);

describe.each<FeedUpdateType>(['FULL', 'INCREMENTAL'])('a download (%s)', (updateType) => {
  const saveOffline = (mobName: string, lastChanged?: number) => {
    server.offline = true;
    return farmService.save(
      'drenchTreatments',
      asNew({
        externalGUID: 'D',
        active: true,
        farm,
        mobName,
        lastChanged,
      } as DrenchTreatment),
    );
  };

  it.each([
    ['the version that it started from', 5, 'mine'],
    ['an older one', 4, 'mine'],
    ['a newer one', 7, 'mine'],
    ['a newer one, after the server has refused it', 7, 'mine'],
  ])('meets a waiting change with %s', async (what, lastChanged, left) => {
    await saveOffline('mine', 5);
    if (what.includes('refused')) {
      server.offline = false;
      server.answer('/v2/Feed/Post', { responseCode: '0', payload: [{ successful: false }] });
      await farmService.submitQueuedRecords();
    }
    await download({ D: fromServer('theirs', lastChanged) }, updateType);
    expect(await mobs()).toEqual({ D: left });
    expect(await farmService.hasQueuedChanges()).toBe(left === 'mine');
  });

  describe('of a sick cow whom others have treated, too,', () => {
    const sick = found('42');
    const treated = (drug: string, dose: string) => ({
      ...AnimalTreatment.fromSickAndDiseased(sick, 1),
      ...{ drug: { name: drug }, lastChanged: 5 },
      treatmentDoses: [{ externalGUID: dose, active: true } as TreatmentDose],
    });
    const mine = () => ({ record: treated('Orbacef', 'mine'), seen: [sick] });
    const first = treated('Calcium', 'first');
    const byId = (records: AnyRecord[]) =>
      Object.fromEntries(records.map((record) => [record.externalGUID, record]));
    const downloadAll = (records: AnyRecord[], requestedAt = store.newsCount()) =>
      store.storeDownload(treatments, 100, byId(records), updateType, requestedAt);
    const changeOnServer = (...records: AnyRecord[]) => {
      const data = { 100: { animalTreatments: byId(records) } };
      server.answer('/v2/Feed/List', { responseCode: '0', feeds: { [treatments.channel]: { data } } });
    };
    const doses = async () =>
      (await farmService.load('animalTreatments'))
        .map(({ treatmentDoses }) => treatmentDoses.map(({ externalGUID }) => externalGUID).join(' and '))
        .sort();

    it('may bring the treatment with the same drug before the one that came first', async () => {
      await downloadAll([sick]);
      server.offline = true;
      await farmService.save('animalTreatments', mine());
      await downloadAll([asOwn(treated('Orbacef', 'theirs')), first]);
      expect(await doses()).toEqual(['first', 'theirs and mine']);
    });

    it('may show that somebody has recorded the same treatment, which counts as saved', async () => {
      await downloadAll([sick]);
      const same = () => ({ ...treated('Orbacef', ''), treatmentDoses: [] });
      changeOnServer(first, asOwn(same()));
      const saved = await farmService.saveUnlessRefused('animalTreatments', [
        { record: same(), seen: [sick] },
      ]);
      expect(saved).toMatchObject([{ drug: { name: 'Orbacef' } }]);
      expect(server.requestsTo('/v2/Feed/Post')).toEqual([]);
      expect(await doses()).toEqual(['', 'first']);
    });

    it('leaves her one treatment if its drug was corrected with an earlier version', async () => {
      const planned = (drug: string) => ({ ...treated(drug, ''), treatmentDoses: [] });
      await downloadAll([{ ...planned('Orbacef'), updatedLocally: true }]);
      await downloadAll([planned('Calcium')]);
      expect(await farmService.load('animalTreatments')).toMatchObject([{ drug: { name: 'Orbacef' } }]);
    });

    it('leaves the treatment that was accepted after it was asked for', async () => {
      await downloadAll([sick]);
      const asked = store.newsCount();
      changeOnServer(first);
      await farmService.saveUnlessRefused('animalTreatments', [mine()]);
      expect(await doses()).toEqual(['first', 'mine']);
      await downloadAll([first], asked);
      expect(await doses()).toEqual(['first', 'mine']);
    });
  });

  it('leaves a waiting record that the server doesn’t have', async () => {
    await saveOffline('mine');
    await download({ E: fromServer('theirs', 1) }, updateType);
    expect(await mobs()).toEqual({ D: 'mine', E: 'theirs' });
  });

  it('leaves a record that was accepted after the download was asked for', async () => {
    const asked = store.newsCount();
    const saved = (await farmService.save(
      'drenchTreatments',
      asNew({
        externalGUID: 'D',
        farm,
        mobName: 'mine',
      } as DrenchTreatment),
    ))!;
    await download({ E: fromServer('theirs', 1) }, updateType, asked);
    expect(await mobs()).toEqual({ D: 'mine', E: 'theirs' });

    await download({ D: fromServer('older', saved.lastChanged! - 1) }, updateType, asked);
    expect(await mobs()).toMatchObject({ D: 'mine' });
    await download({ D: fromServer('newer', saved.lastChanged! + 1) }, updateType, asked);
    expect(await mobs()).toMatchObject({ D: 'newer' });
  });

  it('leaves what has come with a later one before the record was posted', async () => {
    const asked = store.newsCount();
    const data = { 100: { drenchesTreatments: { D: { ...fromServer('later', 8), notes: 'later' } } } };
    server.answer('/v2/Feed/List', { responseCode: '0', feeds: { [drenches.channel]: { data } } });
    server.trouble('/v2/Feed/Post', 'silent');
    const seen = fromServer('older', 7);
    await farmService.save('drenchTreatments', { record: { ...seen, mobName: 'mine' }, seen: [seen] });
    await download({ D: { ...seen, notes: 'older' } as AnyRecord }, updateType, asked);
    expect(await store.loadRecords(drenches, 100)).toMatchObject({ D: { mobName: 'mine', notes: 'later' } });
  });

  it('leaves a record whose answer is being stored at the same time', async () => {
    const asked = store.newsCount();
    const queueBackup = TestBed.inject(QueueBackup);
    vi.spyOn(queueBackup, 'save').mockImplementation(async (queue) => {
      if (queue === '{}') await download({ E: fromServer('theirs', 1) }, updateType, asked);
    });
    await farmService.save('drenchTreatments', asNew(fromServer('mine', 1)));
    expect(await mobs()).toEqual({ D: 'mine', E: 'theirs' });
  });

  it.each([
    ['stored first', (drench: DrenchTreatment) => farmService.save('drenchTreatments', asNew(drench))],
    [
      'sent first',
      (drench: DrenchTreatment) => farmService.saveUnlessRefused('drenchTreatments', [asNew(drench)]),
    ],
  ])('leaves a change, %s, whose answer was lost after the download was asked for', async (_road, save) => {
    const asked = store.newsCount();
    server.trouble('/v2/Feed/Post', 'answer lost');
    await save({ externalGUID: 'D', active: true, farm, mobName: 'mine', lastChanged: 5 } as DrenchTreatment);
    await download({ D: fromServer('theirs', 7) }, updateType, asked);
    expect(await mobs()).toEqual({ D: 'mine' });
    expect(await farmService.hasQueuedChanges()).toBe(true);
  });

  it('leaves a change that follows one that the server has taken and the full phone could not store', async () => {
    const saveNow = (mobName: string) =>
      farmService.saveUnlessRefused('drenchTreatments', [asNew({ ...fromServer(mobName, 0), id: null })]);
    const post = server.hold('/v2/Feed/Post');
    const saving = saveNow('first');
    await post.arrived;
    const phoneIsFull = new AppError();
    vi.spyOn(TestBed.inject(SessionStorageService), 'changeValues').mockRejectedValueOnce(phoneIsFull);
    post.release();
    await expect(saving).rejects.toBe(phoneIsFull);

    server.trouble('/v2/Feed/Post', 'silent');
    await saveNow('second');
    const [{ payloads }] = server.requestsTo('/v2/Feed/Post') as { payloads: FeedPostPayload[] }[];
    const taken = { ...(payloads[0].method.object as AnyRecord), id: 1, lastChanged: 8 };
    await download({ D: taken }, updateType);
    expect(await mobs()).toEqual({ D: 'second' });
    expect(await farmService.hasQueuedChanges()).toBe(true);
  });

  it('knows its own version again whose answer was lost', async () => {
    server.trouble('/v2/Feed/Post', 'answer lost');
    const drench = { externalGUID: 'D', active: true, farm, mobName: 'mine' } as DrenchTreatment;
    await farmService.save('drenchTreatments', asNew(drench));
    // The server has it already, and doesn't take it again.
    server.answer('/v2/Feed/Post', { responseCode: '0', payload: [{ successful: false }] });
    await farmService.submitQueuedRecords();
    const accepted = { ...drench, id: 1, lastChanged: 8 };
    delete accepted.updatedLocally;

    await saveOffline('edited');
    await download({ D: accepted }, updateType);
    expect(
      await store.loadRecord({ kind: drenches, farmId: 100, parentKey: '', identity: 'D' }),
    ).toMatchObject({
      mobName: 'edited',
      id: 1,
      lastChanged: 8,
    });
    expect(await farmService.hasQueuedChanges()).toBe(true);
  });

  it('ends the wait of a record that has arrived although its answer was lost', async () => {
    server.trouble('/v2/Feed/Post', 'answer lost');
    const drench = { externalGUID: 'D', active: true, farm, mobName: 'mine' } as DrenchTreatment;
    await farmService.save('drenchTreatments', asNew(drench));
    await download({ D: { ...drench, id: 1, lastChanged: 8, updatedLocally: undefined } }, updateType);
    expect(await farmService.hasQueuedChanges()).toBe(false);
    expect((await store.loadRecords(drenches, 100))['D']).toMatchObject({ id: 1 });
  });
});
