/*
 * Queues records while the network counts as offline, then replays the queue and checks what is
 * sent, in which order and portions, and what still waits. `saveOffline` and `replay` switch the
 * mocked network state, which stays as it is until the other one is called. `replay` returns the
 * GUIDs of its own posts, grouped by request, so the tests can compare whole portions.
 * `syncErrors` gathers the events of a test from its start.
 */
import { type MockInstance } from 'vitest';
import { TestBed } from '@angular/core/testing';

import { AppError } from '@/core/errors/app-error';
import { EventService } from '@/core/events/event.service';
import { asNew } from '@/records/merge/edit';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type AnyRecord } from '@/records/feed-object-base';
import { ProductCabinetEntry } from '@/records/products';
import { kindOf } from '@/records/record-lists';
import { NetworkService } from '@/server/network/network.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { HttpFailure } from '@/server/transport/http-transport';
import { HttpService } from '@/server/transport/http.service';
import { type FeedPostPayload } from '@/server/transport/server-messages';
import { type FakeServer } from '@/testing/fake-server';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { FarmService } from './farm.service';
import { RecordStore } from './record-store';

const drench = (externalGUID: string, fields: object = {}) =>
  ({ externalGUID, active: true, farm: { idFarmLogical: 100 }, ...fields }) as DrenchTreatment;

let server: FakeServer;
let farmService: FarmService;
let syncErrors: boolean[];
let offline: MockInstance<NetworkService['loadNetworkOffline']>;

beforeEach(async () => {
  server = await emptyDevice();
  await signIn();
  farmService = TestBed.inject(FarmService);
  // The spy passes calls on to the real service until `saveOffline` or `replay` gives it a value.
  // Tests that save before that are online, and their posts do go out.
  offline = vi.spyOn(TestBed.inject(NetworkService), 'loadNetworkOffline');
  syncErrors = [];
  TestBed.inject(EventService).subscribe('syncError:updated', (failed) => syncErrors.push(failed));
});

/** What arrives when the line is back, request by request. */
async function replay(): Promise<(string | undefined)[][]> {
  offline.mockResolvedValue(false);
  const before = server.requestsTo('/v2/Feed/Post').length;
  // A replay may fail with an `AppError`, as many tests here intend. Any other failure fails the
  // test.
  await farmService.submitQueuedRecords().catch((failure) => expect(failure).toBeInstanceOf(AppError));
  return server
    .requestsTo('/v2/Feed/Post')
    .slice(before)
    .map(({ payloads }) => (payloads as FeedPostPayload[]).map(({ method }) => method.object as AnyRecord))
    .map((records) => records.map(({ externalGUID }) => externalGUID));
}

async function saveOffline(...records: DrenchTreatment[]) {
  offline.mockResolvedValue(true);
  for (const record of records) await farmService.save('drenchTreatments', asNew(record));
}

const waiting = async () =>
  Object.values(await TestBed.inject(RecordStore).loadQueuedRecords()).flatMap(({ records }) =>
    Object.keys(records),
  );

it('drops what was taken and keeps what was refused', async () => {
  await saveOffline(drench('A'), drench('B'));
  server.answer('/v2/Feed/Post', {
    responseCode: '0',
    payload: [{ successful: true, result: { object: drench('A', { id: 1 }) } }, { successful: false }],
  });
  expect(await replay()).toEqual([['A', 'B']]);
  expect(await waiting()).toEqual(['B']);
  expect(syncErrors).toEqual([true]);

  // Once it is removed, nothing is left that could be refused again and again.
  await saveOffline(drench('B', { active: false }));
  // The server has refused `B`, so it doesn't have the record, and there is no removal to tell it
  // about.
  expect(await farmService.hasQueuedChanges()).toBe(false);
});

it('sends a record of an earlier version that doesn’t say whether it was removed', async () => {
  // Only `false` counts as removed. If a missing value did too, this record would be dropped as
  // created and removed here, and be lost.
  await saveOffline(drench('A', { active: undefined }));
  expect(await replay()).toEqual([['A']]);
});

it('never sends what was created and removed here, unless the server may know it or others refer to it', async () => {
  server.trouble('/v2/Feed/Post', 'answer lost');
  await farmService.save('drenchTreatments', asNew(drench('tried')));
  await saveOffline(
    drench('tried', { active: false }),
    drench('orphan', { active: false }),
    drench('paddock', { active: false, mayBeReferenced: true }),
  );
  // The post of `tried` got no answer, so the server may have it and needs the removal. `paddock`
  // may be named by other records. `orphan` is neither, and is left out. What has been tried
  // before goes last, in a request of its own.
  expect(await replay()).toEqual([['paddock'], ['tried']]);
  expect(await waiting()).toEqual([]);

  await saveOffline(drench('orphan', { active: false }));
  expect(await farmService.hasQueuedChanges()).toBe(false);
  expect(await replay()).toEqual([]);
  // One event for the replay that sent something. The lost answer at the start and the replay with
  // nothing to send add none.
  expect(syncErrors).toEqual([false]);
});

it('sends a product whose request was lost before what names it, and after other new records', async () => {
  server.trouble('/v2/Feed/Post', 'silent');
  await farmService.saveAndSubmit({ fertiliserProducts: [asNew(drench('P'))] });
  offline.mockResolvedValue(true);
  const product = { externalGUID: 'P' };
  await farmService.save(
    'fertiliserApplications',
    asNew(drench('spread', { product }) as AnyRecord as never),
  );
  await saveOffline(drench('D'));
  // `P` was tried without an answer, so it goes after `D`, which wasn't. `spread` is new as well,
  // but it names `P` and has to wait for it: sent with `D`, it would refer to a product that the
  // server may not know.
  expect(await replay()).toEqual([['D'], ['P', 'spread']]);
});

it('leaves alone what belongs to a farm that the user may not see', async () => {
  await saveOffline(drench('A'));
  await signIn([{ id: 200 }], 8);
  expect(await replay()).toEqual([]);
  expect(await farmService.hasQueuedChanges()).toBe(false);
  expect(await waiting()).toEqual(['A']);
});

it('brings records of an earlier shape up to date on their way', async () => {
  await saveOffline(drench('A', { administeredBy: '' }));
  await replay();
  const [{ method }] = server.requests.at(-1)!.body['payloads'] as FeedPostPayload[];
  expect(method.object).toMatchObject({ administeredBy: 'Farm' });
});

it('stores a record of an earlier version under its identity', async () => {
  const kind = kindOf('drenchTreatments');
  const store = TestBed.inject(RecordStore);
  await saveOffline(drench('A', { localId: 'old' }));
  // Puts the same record into the list a second time, under its local id, as a download stored by
  // an earlier version would have it. Only the key `A` may be left after the replay.
  await store.storeDownload(kind, 100, { old: drench('A', { localId: 'old' }) }, 'INCREMENTAL', 0);
  await replay();
  expect(Object.keys(await store.loadRecords(kind, 100))).toEqual(['A']);
});

describe('a long queue', () => {
  const many = Array.from({ length: 120 }, (_, index) => drench(`D${index}`));

  it('goes out in portions, what others refer to first', async () => {
    await saveOffline(...many);
    // The network still counts as offline since `saveOffline`, so these two join the queue after
    // the 120 treatments. They make 122 records, sent as 50, 50 and 22, and have to move to the
    // front.
    await farmService.saveAndSubmit({
      productCabinetEntries: [asNew(new ProductCabinetEntry(100, 'P'))],
      fertiliserProducts: [asNew(drench('P'))],
    });
    const portions = await replay();
    expect(portions.map(({ length }) => length)).toEqual([50, 50, 22]);
    expect(portions[0].slice(0, 3)).toEqual(['P', '100:P', 'D0']);
    expect(syncErrors).toEqual([false]);
  });

  it('keeps what has arrived when the line breaks, and gets through with less at a time', async () => {
    await saveOffline(...many);
    for (const size of [50, 25, 13]) {
      server.trouble('/v2/Feed/Post', size === 25 ? 'unreachable' : 'answer lost');
      await replay();
    }
    expect(await waiting()).toHaveLength(120);
    const portions = await replay();
    // Each failure halves the portion, rounded up: 50, 25, 13, then 7. Those three took 88
    // different records, so 32 are untried and go first: 7, then 14, then the 11 that are left of
    // a possible 28. The 88 follow as 50, which is the limit, and 38.
    expect(portions.map(({ length }) => length)).toEqual([7, 14, 11, 50, 38]);
    expect(await waiting()).toEqual([]);
  });

  it('begins with little if the app was closed on a weak line', async () => {
    await saveOffline(...many);
    server.trouble('/v2/Feed/Post', 'answer lost');
    await replay();
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({ providers: [server.provide()] });
    farmService = TestBed.inject(FarmService);
    // After the restart the first portion is 10, not 50, and each success doubles it. The 70
    // untried records go as 10, 20 and 40, and the 50 whose answer was lost come last.
    expect((await replay()).map(({ length }) => length)).toEqual([10, 20, 40, 50]);
  });

  it.each<[string, (server: FakeServer) => unknown]>([
    ['a code', () => ({ responseCode: '-9' })],
    ['the code of a session that has ended', () => ({ responseCode: '-1' })],
    ['an error', () => Promise.reject(new HttpFailure('refused', '', 500))],
  ])('gets past a record for which the server refuses a whole request with %s', async (_what, refuse) => {
    await saveOffline(...many);
    const take = ({ payloads }: { payloads: FeedPostPayload[] }) => {
      const isOdd = payloads.some(({ method }) => (method.object as AnyRecord).externalGUID === 'D70');
      return isOdd
        ? refuse(server)
        : { responseCode: '0', payload: payloads.map(() => ({ successful: true })) };
    };
    server.answer('/v2/Feed/Post', take);
    await replay();
    // The server refuses any request that holds `D70`, so the other 119 only arrive if the
    // portions are divided until it is alone. Not even the code of an ended session may sign the
    // user out here, since other requests are still taken.
    expect(await waiting()).toEqual(['D70']);
    expect(syncErrors.at(-1)).toBe(true);
    expect(TestBed.inject(HttpService).hasRecentError()).toBe(false);
    expect(await TestBed.inject(UserSessionService).loadSession()).not.toBeNull();
  });

  it.each([429, 503])(
    'waits as a whole while the server answers %i, which is about no record',
    async (status) => {
      await saveOffline(...many);
      server.answer('/v2/Feed/Post', () => Promise.reject(new HttpFailure('refused', '', status)));
      // Dividing the portion would be of no use, as no single record is to blame. So the replay
      // ends after one request, keeps everything and reports no refused record.
      expect(await replay()).toHaveLength(1);
      expect(await waiting()).toHaveLength(120);
      expect(syncErrors).toEqual([]);
      expect(TestBed.inject(HttpService).hasRecentError()).toBe(true);
    },
  );

  it('knows which record was refused, in whatever order the answers come', async () => {
    await saveOffline(drench('A'), drench('B'), drench('C'));
    const taken = (externalGUID: string) => ({ successful: true, result: { object: drench(externalGUID) } });
    // The first result names `C` though `A` was sent first, so results are matched by the records
    // they name. The third names none and is ignored, which leaves `B` without an answer and in
    // the queue. Matched by position, the refusal would have gone to `C`.
    const payload = [taken('C'), taken('A'), { successful: false, error: 'no' }];
    server.answer('/v2/Feed/Post', { responseCode: '0', payload });
    await replay();
    expect(await waiting()).toEqual(['B']);
  });

  it('stops when its user signs out', async () => {
    await saveOffline(...many);
    const refuse = async () => {
      await TestBed.inject(UserSessionService).logout(true, null, false);
      return { responseCode: '-1' };
    };
    server.answer('/v2/Feed/Post', refuse).answer('/v2/Feed/List', refuse);
    // The answer has the same code as an ended session above, but here the user has really signed
    // out while the request was under way. So the portion isn't divided and nothing more is sent.
    expect(await replay()).toHaveLength(1);
    expect(await waiting()).toHaveLength(120);
    expect(syncErrors).toEqual([]);
  });
});
