/*
 * Saves records through `FarmService` while a fake server is out of reach, holds its answer,
 * refuses or answers nonsense, and compares what was posted, what is stored on the device and what
 * waits in the queue. A fresh device, sign-in and event log are set up before each test; the
 * helpers look at them through `server` and the current `TestBed`. A test sets the server's
 * behaviour before it starts the save that should meet it. For overlapping saves it holds a post,
 * waits until that has arrived, makes the next change and then releases it.
 */
import { TestBed } from '@angular/core/testing';

import { messages } from '@/core/configuration/messages';
import { AppError } from '@/core/errors/app-error';
import { EventService } from '@/core/events/event.service';
import { asNew } from '@/records/merge/edit';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { DrugCabinetEntry } from '@/records/drug-cabinet-entry';
import { type AnyRecord } from '@/records/feed-object-base';
import { type FepAction } from '@/records/fep-action';
import { type MhcMonthData } from '@/records/mhc-month-data';
import { type Paddock } from '@/records/paddock';
import { ProductCabinetEntry } from '@/records/products';
import { kindOf, type RecordListName } from '@/records/record-lists';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { HttpService } from '@/server/transport/http.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { type FeedPostPayload } from '@/server/transport/server-messages';
import { type FakeServer } from '@/testing/fake-server';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { FarmService } from './farm.service';
import { RecordStore } from './record-store';
import { unchangedGroups } from './referenced-lists';

const farm = { idFarmLogical: 100 };
/**
 * Two calls without an `externalGUID` give two versions of the same record, 'D', not two records.
 * The fields are spread last, so they can replace the identity too, as 'other' and 'P' do below.
 */
const newDrench = (fields: object = {}) =>
  ({ externalGUID: 'D', active: true, farm, ...fields }) as unknown as DrenchTreatment;
/**
 * A treatment names its farm under `animalKestrow`, not at the top like a drench. The test about
 * two farms relies on this path.
 */
const newTreatment = (externalGUID: string) =>
  ({ externalGUID, active: true, animalKestrow: { farm } }) as AnimalTreatment;
/**
 * The request as a whole succeeds with code '0', but its one result says that the record wasn't
 * taken. One result is enough for several treatments as well, since they travel in one item.
 */
const refusal = { responseCode: '0', payload: [{ successful: false, error: 'no' }] };

let server: FakeServer;
let farmService: FarmService;
/**
 * Both events go into one list, so that tests can check their order too: 'record' for an updated
 * record, and the event's own value for a sync error.
 */
let published: unknown[];

// The subscriptions come after the sign-in, so what that publishes doesn't count in the tests.
beforeEach(async () => {
  server = await emptyDevice();
  await signIn();
  farmService = TestBed.inject(FarmService);
  published = [];
  const eventService = TestBed.inject(EventService);
  eventService.subscribe('record:updated', () => published.push('record'));
  eventService.subscribe('syncError:updated', (failed) => published.push(failed));
});

/**
 * Counts posted items, not requests, since one request can carry several payloads.
 */
const posted = () =>
  server.requestsTo('/v2/Feed/Post').flatMap(({ payloads }) => payloads as FeedPostPayload[]);
/**
 * Fits items with a single record. A batch has its records in `objects`, so the test of batches
 * looks at `posted()` itself.
 */
const sent = () => posted().map(({ method }) => method.object as AnyRecord);
/**
 * Injects the store at each call rather than once, so that it also works after a test has reset
 * the testing module to act as a restarted app.
 */
const stored = async (list: RecordListName = 'drenchTreatments') =>
  TestBed.inject(RecordStore).loadRecords(kindOf(list), 100);
/**
 * Flattens the queue to identities, list by list, without the names of the lists. A drench 'D' and
 * a treatment 'A' give ['D', 'A'].
 */
const waiting = async () =>
  Object.values(await TestBed.inject(RecordStore).loadQueuedRecords()).flatMap(({ records }) =>
    Object.keys(records),
  );
/**
 * Two things have to be undone after an outage: the fake server's state, and the error that
 * `HttpService` has kept from it.
 */
const lineIsBack = () => {
  server.offline = false;
  TestBed.inject(HttpService).clearRecentError();
};

describe('one record', () => {
  it('is stored and waits while the server is out of reach, then goes as it was last saved', async () => {
    server.offline = true;
    const drench = newDrench({ mobName: 'Heifers' });
    expect(await farmService.save('drenchTreatments', asNew(drench))).toBeNull();
    // Saving marks the caller's own object, not just a stored copy. The test of the hygiene checks
    // relies on this as well.
    expect(drench).toMatchObject({ updatedLocally: true, lastUpdatedUser: 7 });
    expect(drench.lastUpdatedDate).toBeGreaterThan(0);
    await farmService.save('drenchTreatments', asNew(newDrench({ mobName: 'Cows' })));

    expect(published).toEqual(['record', 'record']);
    expect((await stored())['D']).toMatchObject({ mobName: 'Cows', updatedLocally: true });
    expect(await farmService.hasQueuedChanges()).toBe(true);

    lineIsBack();
    await farmService.submitQueuedRecords();
    // Two saves while offline lead to one post: the queue holds one entry per identity, and 'Cows'
    // has taken the place of 'Heifers'.
    expect(sent()).toEqual([expect.objectContaining({ mobName: 'Cows' })]);
    expect(await farmService.hasQueuedChanges()).toBe(false);
  });

  it('is replaced by the server’s copy', async () => {
    const drench = newDrench();
    expect(await farmService.save('drenchTreatments', asNew(drench))).toMatchObject({
      id: 1,
      lastChanged: 1,
    });
    // The object that was passed in keeps its local mark even after the server has answered. Only
    // the stored copy loses it, and the mark isn't posted.
    expect(drench.updatedLocally).toBe(true);
    expect(posted()[0]).toMatchObject({
      channel: 'TORV_DRENCHES_TREATMENTS',
      method: { name: 'upsertDrenchesTreatment', returnTargetObject: true },
    });
    expect(sent()[0]).not.toHaveProperty('updatedLocally');
    expect((await stored())['D']).toMatchObject({ id: 1 });
    expect((await stored())['D']).not.toHaveProperty('updatedLocally');
    expect(await waiting()).toEqual([]);
  });

  it.each<[string, object | null]>([
    ['nothing', null],
    ['an empty record', {}],
    ['another one', newDrench({ externalGUID: 'other', mobName: 'Bulls' })],
  ])('stays as it was entered when the server takes it and gives back %s', async (_what, object) => {
    // The server reports success each time, so nothing may go on waiting, but what it gives back
    // can't replace the entry: D stays 'Heifers', also when a record with 'Bulls' comes back.
    server.answer('/v2/Feed/Post', {
      responseCode: '0',
      payload: [{ successful: true, result: { object } }],
    });
    const entered = { externalGUID: 'D', mobName: 'Heifers' };
    expect(await farmService.save('drenchTreatments', asNew(newDrench(entered)))).toMatchObject(entered);
    await farmService.saveUnlessRefused('drenchTreatments', [asNew(newDrench(entered))]);
    expect(await stored()).toMatchObject({ D: entered });
    expect(await waiting()).toEqual([]);
  });

  // None of these answers tells whether the record was taken, so it has to stay queued. That is no
  // refusal: `save` gives null instead of failing, and no sync error is published.
  it.each<[string, unknown]>([
    ['nothing', null],
    ['no code', {}],
    ['nothing of the record', { responseCode: '0', payload: [null] }],
    ['something else than its results', { responseCode: '0', payload: {} }],
  ])('waits when the server says %s, like any whose answer was lost', async (_what, answer) => {
    server.answer('/v2/Feed/Post', () => answer);
    expect(await farmService.save('drenchTreatments', asNew(newDrench()))).toBeNull();
    // Clears what the first save left behind, so that the second way of saving is tested against
    // the same answer.
    TestBed.inject(HttpService).clearRecentError();
    await farmService.saveUnlessRefused('animalTreatments', [asNew(newTreatment('A'))]);
    expect(await waiting()).toEqual(['D', 'A']);
    expect(published).not.toContain(true);
  });

  // `save` fails here and yet keeps the record, both stored and queued. `saveUnlessRefused` keeps
  // nothing when it gets the same answer, as the tests of records saved together show.
  it('goes on waiting when the server refuses it', async () => {
    server.answer('/v2/Feed/Post', refusal);
    const refused = { userVisibleMessage: messages.refusedButKept };
    await expect(farmService.save('drenchTreatments', asNew(newDrench()))).rejects.toEqual(refused);
    // The sync error is published before the news of the stored record.
    expect(published).toEqual([true, 'record']);
    expect(Object.keys(await stored())).toEqual(['D']);
    expect(await waiting()).toEqual(['D']);
  });

  it('keeps an edit that is made while it is on its way, and sends that next', async () => {
    const first = server.hold('/v2/Feed/Post');
    const saving = farmService.save('drenchTreatments', asNew(newDrench({ mobName: 'Heifers' })));
    await first.arrived;
    // Set only once the first post has arrived, so that this hold catches the post of the edit and
    // not the first one.
    const second = server.hold('/v2/Feed/Post');
    const editing = farmService.save('drenchTreatments', asNew(newDrench({ mobName: 'Cows' })));
    // The edit is stored while the first post is still unanswered, but isn't posted yet: it needs
    // the id and `lastChanged` from that answer.
    await vi.waitFor(async () => expect((await stored())['D']).toMatchObject({ mobName: 'Cows' }));
    expect(sent()).toHaveLength(1);

    first.release();
    await saving;
    await second.arrived;
    // The first answer carries 'Heifers'. Its id and `lastChanged` are taken over, but its name
    // must not replace the newer 'Cows'.
    expect((await stored())['D']).toMatchObject({ mobName: 'Cows', id: 1, lastChanged: 1 });
    second.release();
    expect(await editing).toMatchObject({ mobName: 'Cows', id: 1, lastChanged: 2 });
    // With id 1 and `lastChanged` 1 the second post updates the record that the first one created,
    // and the server then counts on to 2.
    expect(sent()[1]).toMatchObject({ id: 1, lastChanged: 1 });
    expect(await waiting()).toEqual([]);
  });

  it.each([
    ['is taken', { mobName: 'Calves', method: 'Oral' }],
    ['is refused', { mobName: 'Heifers' }],
  ])(
    'keeps two edits that were made within a second, also if the first one %s',
    async (outcome, onServer) => {
      await farmService.save('drenchTreatments', asNew(newDrench({ mobName: 'Heifers' })));
      // Both edits start from this version and name it in `seen`. The second one therefore knows
      // nothing of 'Calves' and 'Oral', and may not undo 'Oral' by saving a record without it.
      const shown = (await stored())['D'];
      const edit = (fields: object) => ({
        record: { ...shown, ...fields } as DrenchTreatment,
        seen: [shown],
      });
      // This trouble leaves the save waiting instead of making it fail, unlike the `refusal`
      // above. So `saveUnlessRefused` resolves in both cases.
      if (outcome === 'is refused') server.trouble('/v2/Feed/Post', 'refused');
      const post = server.hold('/v2/Feed/Post');
      const saving = farmService.saveUnlessRefused('drenchTreatments', [
        edit({ mobName: 'Calves', method: 'Oral' }),
      ]);
      await post.arrived;
      const editing = farmService.save('drenchTreatments', edit({ mobName: 'Cows' }));
      await vi.waitFor(async () => expect((await stored())['D']).toMatchObject({ mobName: 'Cows' }));
      // The first post has already arrived and still gets its outcome, but the post of the second
      // edit can't get through, which keeps that edit in the queue.
      server.offline = true;
      post.release();
      await Promise.all([saving, editing]);

      const store = TestBed.inject(RecordStore);
      // The very first save made it 1. If the first edit was taken the server is at 2, otherwise
      // still at 1.
      const lastChanged = outcome === 'is taken' ? 2 : 1;
      // The server's copy has the same `lastUpdatedDate` as the version both edits began with, so
      // the date can't decide which one is newer. The merge must go by field: 'Cows' from the
      // second edit, and 'Oral' from the first, even where the server never got it.
      const theirs = newDrench({ ...onServer, id: 1, lastChanged, lastUpdatedDate: shown.lastUpdatedDate });
      await store.storeDownload(kindOf('drenchTreatments'), 100, { D: theirs }, 'FULL', store.newsCount());
      expect((await stored())['D']).toMatchObject({ mobName: 'Cows', method: 'Oral' });
      expect(await waiting()).toEqual(['D']);
    },
  );

  it('is stored, and waits, while the queue is sending an earlier version of it', async () => {
    server.offline = true;
    await farmService.save('drenchTreatments', asNew(newDrench({ mobName: 'Heifers' })));
    lineIsBack();
    const post = server.hold('/v2/Feed/Post');
    const sending = farmService.submitQueuedRecords();
    await post.arrived;
    // This resolves while the queue's post is still held, so a save doesn't wait for the queue to
    // finish.
    expect(await farmService.save('drenchTreatments', asNew(newDrench({ mobName: 'Cows' })))).toBeNull();
    post.release();
    await sending;
    expect((await stored())['D']).toMatchObject({ mobName: 'Cows', id: 1 });
    // The queue's answer was for 'Heifers'. It supplies the id, but must not take the later 'Cows'
    // out of the queue.
    expect(await waiting()).toEqual(['D']);
  });

  it('is still known to the server when it is removed from the form that created it', async () => {
    const drench = newDrench();
    await farmService.save('drenchTreatments', asNew(drench));
    server.offline = true;
    // The form saves its own object again, not the copy that `save` returned, so the id has to be
    // found for it. Without the id, the server couldn't tell that its record 1 was removed.
    await farmService.save('drenchTreatments', asNew({ ...drench, active: false }));
    lineIsBack();
    await farmService.submitQueuedRecords();
    expect(sent().at(-1)).toMatchObject({ active: false, id: 1 });
  });

  it('notes who saved it and when, but for a month of hygiene checks, whose page does', async () => {
    const month = { mhcRecordPK: { farmID: 100, date: 5 } } as MhcMonthData;
    await farmService.save('mhcFarmData', asNew(month));
    // The exact list of keys shows that neither `lastUpdatedUser` nor `lastUpdatedDate` was added.
    // The month is stored under '5', the date in its key.
    expect(Object.keys(month).sort()).toEqual(['entered', 'mhcRecordPK', 'updatedLocally']);
    expect(Object.keys(await stored('mhcFarmData'))).toEqual(['5']);
  });

  it('is not stored for nobody', async () => {
    await TestBed.inject(UserSessionService).logout(true, null, false);
    await expect(farmService.save('drenchTreatments', asNew(newDrench()))).rejects.toBeInstanceOf(AppError);
    await expect(
      farmService.saveUnlessRefused('animalTreatments', [asNew(newTreatment('A'))]),
    ).rejects.toBeInstanceOf(AppError);
    expect(await waiting()).toEqual([]);
    expect(published).toEqual(['record']);
  });
});

const treatments = () => [newTreatment('A'), newTreatment('B'), newTreatment('C')];
const storedTreatments = () => stored('animalTreatments');

it('keeps all that is entered when the session has ended, and asks once for a new sign-in', async () => {
  // Hides the `refusal` of the whole file in this test. Here the `errorID` makes it the end of the
  // session; the next test sends the same code without one, and the user stays signed in.
  const refusal = { responseCode: '-1', errorID: 'TOKEN_INVALID' };
  server.answer('/v2/Feed/Post', refusal).answer('/v2/Feed/List', refusal);
  const reasons: unknown[] = [];
  const eventService = TestBed.inject(EventService);
  eventService.subscribe('user:logout-completed', (reason) => reasons.push(reason));
  await Promise.all([
    farmService.save('drenchTreatments', asNew(newDrench())),
    farmService.saveUnlessRefused('animalTreatments', treatments().map(asNew)),
  ]);
  await vi.waitFor(() => expect(reasons).toEqual([expect.stringContaining('session has expired')]));

  // The form goes on to what belongs to the same entry.
  const drug = Object.assign(new DrugCabinetEntry(100, 'Orbacef', ''), { externalGUID: 'drug' });
  // Saving still works after the session has expired, whereas it fails after the user has logged
  // out, as tested above.
  await farmService.save('drugCabinetEntries', asNew(drug));
  expect(await waiting()).toEqual(['D', 'A', 'B', 'C', 'drug']);
  expect(Object.keys({ ...(await stored()), ...(await storedTreatments()) })).toEqual(['D', 'A', 'B', 'C']);
  // Several requests were refused, and another record was saved since, but the user is told once.
  expect(reasons).toHaveLength(1);
  expect(published).not.toContain(true);
});

it('keeps what the server refuses as if the session had ended, and its user signed in', async () => {
  server.answer('/v2/Feed/Post', { responseCode: '-1' });
  expect(await farmService.save('drenchTreatments', asNew(newDrench()))).toBeNull();
  await farmService.saveUnlessRefused('animalTreatments', [asNew(newTreatment('A'))]);
  expect(await waiting()).toEqual(['D', 'A']);
  expect(Object.keys({ ...(await stored()), ...(await storedTreatments()) })).toEqual(['D', 'A']);
  // Without an expired session to explain the refusal, it is published as a sync error, though the
  // records are kept just the same.
  expect(published).toContain(true);
  expect(await TestBed.inject(UserSessionService).loadSession()).not.toBeNull();
});

describe('records saved together', () => {
  it('travel in one item, and one alone like any other', async () => {
    const saved = await farmService.saveUnlessRefused('animalTreatments', treatments().map(asNew));
    await farmService.saveUnlessRefused('animalTreatments', [asNew(newTreatment('A'))]);

    // The ids come back in the order in which the records were passed in.
    expect(saved.map(({ id }) => id)).toEqual([1, 2, 3]);
    const [several, one] = posted().map(({ method }) => method);
    expect(several).toMatchObject({ name: 'upsertAnimalTreatments', objects: [{}, {}, {}] });
    expect(one).toMatchObject({ name: 'upsertAnimalTreatment', object: { externalGUID: 'A' } });
    expect((await storedTreatments())['B']).toMatchObject({ id: 2 });
    // One event for each save, not for each record: three treatments and then one give two events.
    expect(published).toEqual(['record', 'record']);
  });

  it('are stored when the server is out of reach, and not at all when it refuses them', async () => {
    // A refused result and a refused request have the same effect: the save fails, and nothing is
    // stored or queued. So the sync error is published each time, but never 'record'.
    for (const answer of [refusal, { responseCode: '-9' }]) {
      server.answer('/v2/Feed/Post', answer);
      await expect(
        farmService.saveUnlessRefused('animalTreatments', treatments().map(asNew)),
      ).rejects.toEqual({ userVisibleMessage: messages.refusedAndNotSaved });
      expect(await storedTreatments()).toEqual({});
      expect(await TestBed.inject(RecordStore).loadQueuedRecords()).toEqual({});
    }
    expect(published).toEqual([true, true]);

    server.offline = true;
    const batch = treatments();
    // Out of reach, this gives back the records as entered, where `save` gives null.
    expect(await farmService.saveUnlessRefused('animalTreatments', batch.map(asNew))).toEqual(batch);
    expect(await waiting()).toEqual(['A', 'B', 'C']);
    expect(Object.keys(await storedTreatments())).toEqual(['A', 'B', 'C']);
  });

  it('are there when the app was closed before the server answered', async () => {
    const post = server.hold('/v2/Feed/Post');
    void farmService.saveUnlessRefused('animalTreatments', treatments().map(asNew));
    await post.arrived;
    // Until the server answers, the treatments are noted in the queue but not shown as stored,
    // because a refusal would have to leave no trace of them.
    expect(await storedTreatments()).toEqual({});

    // Acts as a restart: the services are created anew, while the device's storage and the server
    // stay. The old save never gets its answer.
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({ providers: [server.provide()] });
    // The first read runs `recover`, which treats a post that was on its way as one whose response
    // was lost, and so stores its records and leaves them queued.
    expect(Object.keys(await storedTreatments())).toEqual(['A', 'B', 'C']);
    expect(await waiting()).toEqual(['A', 'B', 'C']);
  });

  it('are there as soon as a phone that was full when the app opened again has room', async () => {
    const post = server.hold('/v2/Feed/Post');
    void farmService.saveUnlessRefused('animalTreatments', treatments().map(asNew));
    await post.arrived;

    TestBed.resetTestingModule();
    TestBed.configureTestingModule({ providers: [server.provide()] });
    const phoneIsFull = new AppError();
    const storing = vi.spyOn(TestBed.inject(SessionStorageService), 'changeValues');
    // `recover` can't write what it has to. Reading then shows no treatments instead of failing,
    // while a new save fails with the storage's own error.
    storing.mockRejectedValue(phoneIsFull);
    expect(await storedTreatments()).toEqual({});
    const saving = TestBed.inject(FarmService).saveUnlessRefused('animalTreatments', [
      asNew(newTreatment('D')),
    ]);
    await expect(saving).rejects.toBe(phoneIsFull);

    storing.mockRestore();
    // The failed recovery has to be tried again at the next read, without another restart. 'D'
    // isn't there, since its save was rejected.
    expect(Object.keys(await storedTreatments())).toEqual(['A', 'B', 'C']);
  });

  it('are never of a kind that only the server makes', async () => {
    const docket = { ...newDrench(), invoiceDate: 5 };
    await expect(farmService.save('feedDockets', asNew(docket))).rejects.toThrow(
      'Only the server makes a QLApiFeedDocket',
    );
    expect([await waiting(), await stored('feedDockets')]).toEqual([[], {}]);
  });

  it('belong to one farm', async () => {
    const elsewhere = { ...newTreatment('E'), animalKestrow: { farm: { idFarmLogical: 200 }, animal: {} } };
    await expect(
      farmService.saveUnlessRefused('animalTreatments', [asNew(newTreatment('A')), asNew(elsewhere)]),
    ).rejects.toThrow('getBatchDetails called with records for more than one farm: 100 200');
    expect(posted()).toEqual([]);
  });

  it('go to the server in an order in which it can take them', async () => {
    // The cabinet entry 'P' of farm 100 has the identity '100:P' and refers to the product. It is
    // passed first on purpose: the order of `referencedLists` must decide, not that of the
    // argument.
    const fertiliserProducts = [newDrench({ externalGUID: 'P' })];
    const productCabinetEntries = [new ProductCabinetEntry(100, 'P')];
    await farmService.saveAndSubmit({
      productCabinetEntries: productCabinetEntries.map(asNew),
      fertiliserProducts: fertiliserProducts.map(asNew),
    });
    expect(sent().map(({ externalGUID }) => externalGUID)).toEqual(['P', '100:P']);

    server.answer('/v2/Feed/Post', refusal);
    await expect(
      farmService.saveAndSubmit({
        productCabinetEntries: productCabinetEntries.map(asNew),
        fertiliserProducts: fertiliserProducts.map(asNew),
      }),
    ).rejects.toEqual({ userVisibleMessage: messages.refusedAndNotSaved });
    // Two posts from before and one more: once the product is refused, its cabinet entry isn't
    // sent at all.
    expect(sent()).toHaveLength(3);

    server.trouble('/v2/Feed/Post', 'answer lost');
    await farmService.saveAndSubmit({
      productCabinetEntries: productCabinetEntries.map(asNew),
      fertiliserProducts: fertiliserProducts.map(asNew),
    });
    // Again one more post only. It isn't known whether the server has the product, so the entry
    // waits with it instead of going ahead.
    expect(sent()).toHaveLength(4);
    expect(await waiting()).toEqual(['P', '100:P']);

    server.offline = true;
    await farmService.saveAndSubmit({
      productCabinetEntries: productCabinetEntries.map(asNew),
      fertiliserProducts: fertiliserProducts.map(asNew),
    });
    expect(await waiting()).toEqual(['P', '100:P']);
  });

  it('wait for a product that the server could not take, as does what is saved with it later', async () => {
    server.trouble('/v2/Feed/Post', 'refused');
    await farmService.saveAndSubmit({
      fertiliserProducts: [asNew(newDrench({ externalGUID: 'P' }))],
      productCabinetEntries: [asNew(new ProductCabinetEntry(100, 'P'))],
    });
    const spread = newDrench({ externalGUID: 'spread', product: { externalGUID: 'P' } }) as AnyRecord;
    // The application names product 'P', which is still queued, so it is queued behind it without
    // being posted. The server would otherwise get a reference to a product it doesn't know.
    expect(await farmService.save('fertiliserApplications', asNew(spread as never))).toBeNull();
    expect(sent().map(({ externalGUID }) => externalGUID)).toEqual(['P']);
    expect(await waiting()).toEqual(['P', '100:P', 'spread']);
  });

  it('count as no newer because others name them, but the entry of a product that is used does', async () => {
    server.offline = true;
    const corrected = { lastUpdatedDate: 1000, lastChanged: 1, farm };
    // `unchangedGroups` sets `keepsDate` for the paddock but not for the cabinet entry. So 'North'
    // keeps its 1000, and the entry gets the time of this save.
    await farmService.saveAndSubmit(
      unchangedGroups({
        paddocks: [{ ...corrected, externalGUID: 'North' }],
        productCabinetEntries: [{ ...corrected, externalGUID: '100:Urea' }],
      }),
    );
    const dateOf = async (list: RecordListName) => Object.values(await stored(list))[0]!.lastUpdatedDate;
    expect(await dateOf('paddocks')).toBe(1000);
    expect(await dateOf('productCabinetEntries')).toBeGreaterThan(1000);
  });

  it('keep the place of a plan action that the server made without an identity', async () => {
    // Has an id but no `externalGUID`, so it is stored under '5'. A save must not move it to
    // another key, or the action would be there twice.
    const action = { id: 5, active: true, farm, sourceStatus: 'Open' } as FepAction;
    await TestBed.inject(RecordStore).storeDownload(kindOf('fepActions'), 100, { 5: action }, 'FULL', 0);

    // Each round saves the action once as loaded and once as returned by the save, since both
    // copies have to lead back to key '5'. The second round starts from what the first one stored.
    for (const sourceStatus of ['Completed', 'Open']) {
      const [loaded] = await farmService.load('fepActions');
      const [saved] = await farmService.saveUnlessRefused('fepActions', [asNew({ ...loaded, sourceStatus })]);
      expect(saved).toMatchObject({ id: 5, sourceStatus });
      await farmService.saveUnlessRefused('fepActions', [asNew(saved)]);
      expect(Object.keys(await stored('fepActions'))).toEqual(['5']);
    }
    // The note of the key is for the device alone and isn't posted.
    expect(sent()[0]).not.toHaveProperty('storedUnder');
  });
});

it('stores nothing of a farm that is the user’s no more, and says so', async () => {
  // The user now has farm 200 only, while the records below belong to farm 100.
  await signIn([{ id: 200 }]);
  const paddock = { externalGUID: 'P', active: true, farm } as Paddock;
  for (const saving of [
    farmService.save('drenchTreatments', asNew(newDrench())),
    farmService.saveUnlessRefused('drenchTreatments', [asNew(newDrench())]),
    farmService.saveAndSubmit({ paddocks: [asNew(paddock)] }),
  ]) {
    await expect(saving).rejects.toMatchObject({ userVisibleMessage: messages.farmLostAndNotSaved });
  }
  // None of the three ways of saving leaves anything behind: no stored record, no queue entry and
  // no post.
  expect([await stored(), await stored('paddocks'), await waiting(), sent()]).toEqual([{}, {}, [], []]);
});
