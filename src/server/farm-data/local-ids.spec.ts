/*
 * Puts records into storage in the shapes that earlier versions have left, such as under a local
 * id, under “undefined” or stored but never queued, and checks what the app makes of them. `find`
 * writes the farm's list and its queue directly, past the record services. `stored` and `waiting`
 * then read both through `RecordStore`, `replay` posts what waits, and `sent` tells what the fake
 * server was given. A test has to fill the storage before it reads, and starts with a new server
 * and a signed-in device.
 */
import { TestBed } from '@angular/core/testing';

import { type DrenchTreatment } from '@/records/drench-treatment';
import { type AnyRecord } from '@/records/feed-object-base';
import { kindOf } from '@/records/record-lists';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { type FeedPostPayload } from '@/server/transport/server-messages';
import { type FakeServer } from '@/testing/fake-server';
import { emptyDevice, signIn } from '@/testing/signed-in';
import { dose, halfDay } from '@/testing/treatments';

import { FarmService } from './farm.service';
import { RecordStore } from './record-store';

const kind = kindOf('drenchTreatments');
const parentKey = kind.getParentDetailsKeyForFarm(100);
let server: FakeServer;

const drench = (externalGUID: string | undefined, fields: object = {}) =>
  ({ externalGUID, active: true, farm: { idFarmLogical: 100 }, ...fields }) as DrenchTreatment;

/** As the first versions of the app have left a record that waits. */
const old = (localId: string, externalGUID?: string, fields: object = {}) =>
  drench(externalGUID, { localId, updatedLocally: true, ...fields });

const withheld = (days: number) => ({ milkingWithholdingPeriod: days, milkingWithholdingType: 'Days' });

/**
 * `waiting` names the keys of `records` that are queued as well. If it is left out, all of them
 * are; an empty list gives records that are stored but that the queue doesn't know.
 */
async function find(records: Record<string, AnyRecord>, waiting = Object.keys(records)) {
  const storage = TestBed.inject(SessionStorageService);
  await storage.saveValue(parentKey, { treatments: records });
  const entries = waiting.map((key) => [key, { objectType: kind.modelName, objectDetail: records[key] }]);
  const group = { farmId: 100, parentKey, records: Object.fromEntries(entries) };
  await storage.saveValue('queuedRecords', { [parentKey]: group });
}

const stored = () => TestBed.inject(RecordStore).loadRecords(kind, 100);
const waiting = async () =>
  Object.keys((await TestBed.inject(RecordStore).loadQueuedRecords())[parentKey]?.records ?? {});
const replay = () => TestBed.inject(FarmService).submitQueuedRecords();
/**
 * Goes through all posts since the server was made, so a test with several rounds has to look at
 * the last one. It reads `object`, which a payload for a single record has; a batch has `objects`
 * instead.
 */
const sent = () =>
  server
    .requestsTo('/v2/Feed/Post')
    .flatMap(({ payloads }) => (payloads as FeedPostPayload[]).map(({ method }) => method.object));

beforeEach(async () => {
  server = await emptyDevice();
  await signIn();
});

describe('What waits under an id of an earlier version', () => {
  it('is shown under its own identity, and still there when the server has taken it', async () => {
    await find({ local: old('local', 'A', { mobName: 'Heifers' }) });
    expect(await stored()).toMatchObject({ A: { mobName: 'Heifers' } });
    expect([Object.keys(await stored()), await waiting()]).toEqual([['A'], ['A']]);

    await replay();
    expect(sent()).toMatchObject([{ externalGUID: 'A', mobName: 'Heifers' }]);
    expect(await stored()).toEqual({ A: expect.objectContaining({ mobName: 'Heifers', id: 1 }) });
    expect(await waiting()).toEqual([]);
  });

  it('is put together with what the server has of it by now', async () => {
    const known = drench('A', { id: 5, lastChanged: 9, lastUpdatedDate: 1, mobName: 'Heifers' });
    // Only `local` is queued, so the move finds a version stored under `A`, but none queued there.
    // The merge takes `mobName` from the server's version and `administeredBy` from the waiting
    // one, which was saved later (2 against 1).
    await find({ local: old('local', 'A', { lastUpdatedDate: 2, administeredBy: 'Kim' }), A: known }, [
      'local',
    ]);
    expect(await stored()).toEqual({
      A: expect.objectContaining({ id: 5, lastChanged: 9, mobName: 'Heifers', administeredBy: 'Kim' }),
    });
    await replay();
    expect(sent()).toMatchObject([{ id: 5, mobName: 'Heifers', administeredBy: 'Kim' }]);
  });

  it('gives way to what was saved since, which is sent', async () => {
    const first = old('local', 'A', { lastUpdatedDate: 1, mobName: 'Heifers', administeredBy: 'Kim' });
    for (const mobName of ['Mob 4', 'Heifers']) {
      // Both records are queued here. `A` has the `localId` “local” too, but isn't stored under
      // it, so only the first record is moved, and then merged with the later one (1 against 200).
      await find({ local: first, A: drench('A', { ...first, lastUpdatedDate: 200, mobName }) });
      // A new module has a new `RecordStore`, with nothing in memory from the round before. The
      // fake server stays the same, and keeps the earlier posts.
      TestBed.resetTestingModule();
      TestBed.configureTestingModule({ providers: [server.provide()] });
      expect(await stored()).toEqual({ A: expect.objectContaining({ mobName, administeredBy: 'Kim' }) });
      expect(await waiting()).toEqual(['A']);
      await replay();
      expect(sent().at(-1)).toMatchObject({ mobName });
    }
  });

  it('stays where it is without an identity, and is not lost when the server takes it', async () => {
    // With neither a GUID nor an `id` there is no identity to move it to, so it keeps its key,
    // also once the server has answered.
    await find({ local: old('local') });
    expect(await waiting()).toEqual(['local']);
    await replay();
    expect([Object.keys(await stored()), await waiting()]).toEqual([['local'], []]);
  });
});

it('What the server had made without an identity, the first versions have queued as “undefined”', async () => {
  const made = (fields: object) => drench(undefined, { id: 7, lastChanged: 9, ...fields });
  const changed = made({ updatedLocally: true, mobName: 'Mob 4' });
  // The changed record has an `id` but no GUID, and its key is the text “undefined”, so it is
  // moved to its `id`, 7. The server's version is stored there already, and the merge has to keep
  // the changed mob.
  await find({ 7: made({ mobName: 'Heifers' }), undefined: changed }, ['undefined']);
  expect(await stored()).toEqual({ 7: expect.objectContaining({ mobName: 'Mob 4' }) });
  expect(await waiting()).toEqual(['7']);
});

describe('What the first versions have queued may have reached the server, though its answer got lost', () => {
  const waits = (fields: object) => find({ A: drench('A', { updatedLocally: true, ...fields }) });

  it('so it doesn’t replace what others have added since', async () => {
    await waits({ mobName: 'Heifers', treatmentDoses: [] });
    const dosed = drench('A', {
      id: 5,
      lastChanged: 9,
      mobName: 'Heifers',
      treatmentDoses: [dose('3 Jun AM')],
    });
    const data = { 100: { drenchesTreatments: { A: dosed } } };
    server.answer('/v2/Feed/List', { responseCode: '0', timestamp: 9, feeds: { [kind.channel]: { data } } });
    // The download brings the server's version, which names the same mob. A post of the waiting
    // record, with its empty list of doses, could wipe out the dose, so none is expected.
    await replay();
    expect(sent()).toEqual([]);
    expect(await stored()).toMatchObject({ A: { treatmentDoses: [dose('3 Jun AM')] } });
  });

  it('so its removal is sent', async () => {
    // If this were dropped as a record that was never sent, it would stay active on the server in
    // case the lost post did arrive.
    await waits({ active: false });
    await replay();
    expect(sent()).toMatchObject([{ externalGUID: 'A', active: false }]);
  });

  it('and it is sent as it was stored last, which may not have been queued', async () => {
    await waits({ mobName: 'Colts' });
    const latest = drench('A', { updatedLocally: true, mobName: 'Heifers' });
    await TestBed.inject(SessionStorageService).saveValue(parentKey, { treatments: { A: latest } });
    await replay();
    expect(sent()).toMatchObject([{ mobName: 'Heifers' }]);
  });

  it('and it is shown where a download has replaced it', async () => {
    await waits({ mobName: 'Heifers' });
    await TestBed.inject(SessionStorageService).saveValue(parentKey, { treatments: {} });
    expect(await stored()).toMatchObject({ A: { mobName: 'Heifers' } });
  });
});

describe('A download of everything', () => {
  const began = { treatmentStartDate: halfDay('3 Jun AM') };
  const known = drench('A', { id: 5, lastChanged: 9, ...began, ...withheld(10) });
  const download = () => {
    const store = TestBed.inject(RecordStore);
    // The count is taken only now, so no post counts as later than this download. What was
    // corrected has to be kept because it waits, not because it is news.
    return store.storeDownload(kind, 100, { A: known }, 'FULL', store.newsCount());
  };

  it.each(['', ', nor does a note that was saved since'])(
    'leaves what was corrected with an earlier version, though it may not say what that was%s',
    async (note) => {
      // The phone has 4 days and the server 10, and nothing in the record says that the 4 were
      // entered here.
      await find({ A: { ...known, updatedLocally: true, ...withheld(4) } });
      if (note) {
        server.offline = true;
        const [shown] = await TestBed.inject(FarmService).load('drenchTreatments');
        const record = { ...shown, notes: 'Hot' } as DrenchTreatment;
        await TestBed.inject(FarmService).save('drenchTreatments', { record, seen: [shown] });
        server.offline = false;
      }
      await download();
      await replay();
      expect(sent()).toMatchObject([withheld(4)]);
    },
  );

  it('leaves and sends what the first versions have stored, but not queued before they were closed', async () => {
    // `B` is marked as changed, but the queue is empty and the download has only `A`. So
    // `updatedLocally` is all that tells `B` from a record that the server no longer has.
    await find({ A: known, B: drench('B', { updatedLocally: true, mobName: 'Heifers' }) }, []);
    await download();
    await replay();
    expect(sent()).toMatchObject([{ externalGUID: 'B', mobName: 'Heifers' }]);
    expect(Object.keys(await stored())).toEqual(['A', 'B']);
  });
});
