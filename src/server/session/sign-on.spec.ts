/*
 * Signs on, refreshes and signs out through the injected services, against a record server behind
 * a `FakeServer` that can fail, hold or replace answers. Each test begins with an empty device and
 * a record server started afresh. Results are read from the stored session, the stored farms, the
 * published events and the requests that the server has received. The promise in `form` decides
 * when a sign-out forced by the server may go ahead.
 */
import { TestBed } from '@angular/core/testing';

import { appConfig } from '@/core/configuration/app-config';
import { AppVersionService } from '@/core/device/app-version.service';
import { EventService } from '@/core/events/event.service';
import { asNew } from '@/records/merge/edit';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { RefreshService } from '@/server/feed/refresh.service';
import { SettingsService } from '@/server/settings/settings.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { HttpService } from '@/server/transport/http.service';
import { type FeedPostPayload } from '@/server/transport/server-messages';
import { FakeServer } from '@/testing/fake-server';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { createRecordServer } from '../../../dev-server/record-server.ts';
import { entriesDone } from './entries-done';
import { LogonService } from './logon.service';
import { type UserSession, UserSessionService } from './user-session.service';

const recordServer = createRecordServer();
const { messages } = appConfig;
let server: FakeServer;
/** Completes when the open form is closed. */
let form: PromiseWithResolvers<void>;

beforeEach(async () => {
  recordServer.startAfresh();
  server = await emptyDevice(new FakeServer(recordServer));
  form = Promise.withResolvers();
  // By default no form is open, so a forced sign-out doesn't wait.
  form.resolve();
  // The function reads `form` when it is called, so a test can still put a pending promise there
  // after this set-up.
  TestBed.configureTestingModule({
    providers: [{ provide: entriesDone, useValue: () => form.promise }],
  });
  await TestBed.inject(AppVersionService).initialize();
});

/**
 * These helpers inject on each call, because every test gets a new injector.
 */
const logon = (userName: string, password: string) => TestBed.inject(LogonService).logon(userName, password);
const session = () => TestBed.inject(UserSessionService).loadSession();
/**
 * Gives `undefined`, not an empty array, when no summaries are stored.
 */
const farmIds = async () => (await TestBed.inject(FarmService).loadFarmSummaries())?.map(({ id }) => id);
const refresh = () => TestBed.inject(RefreshService).refresh();

describe('signing on', () => {
  it.each([
    ['aroha', 'wrong', messages.invalidUsernameOrPassword],
    ['nina', 'later', messages.accountNotActivated],
    ['otto', 'gate', messages.accessDenied],
    ['piri', 'none', messages.noAccessToFarmData],
  ])('tells %s with password %s why not', async (userName, password, userVisibleMessage) => {
    await expect(logon(userName, password)).rejects.toMatchObject({ userVisibleMessage });
    // `handleResponse` rejects before the download begins, so neither a list request nor a session
    // may follow.
    expect(server.requestsTo('/v2/Feed/List')).toEqual([]);
    expect(await session()).toBeNull();
  });

  it('is done when the farms are on the device', async () => {
    await logon('aroha', 'totara');
    expect(await session()).toMatchObject({ userName: 'aroha', userID: 501 });
    expect(await farmIds()).toHaveLength(6);
    expect(await TestBed.inject(FarmService).load('animalTreatments')).not.toEqual([]);
    expect(await TestBed.inject(UserSessionService).isLoggedIn()).toBe(true);
  });

  it('leaves nobody signed in when the download fails', async () => {
    // The credentials are accepted here and only the download fails. The session is stored after
    // it, so there must be none.
    server.trouble('/v2/Feed/List', 'silent');
    await expect(logon('aroha', 'totara')).rejects.toMatchObject({ httpError: expect.anything() });
    expect(await session()).toBeNull();
  });

  it('lets the first of two sign on, the second only when the first has failed', async () => {
    // All three calls note a count of 0. The first fails and leaves it at 0, so sam's is sent and
    // raises it to 1; the third then sees 1 > 0 and returns `false` without a request. That makes
    // two requests for three calls.
    const all = [logon('aroha', 'wrong'), logon('sam', 'willow'), logon('aroha', 'totara')];
    await expect(all[0]).rejects.toThrow();
    expect(await Promise.all(all.slice(1))).toEqual([true, false]);
    expect(await session()).toMatchObject({ userName: 'sam' });
    expect(await farmIds()).toEqual([20518]);
    expect(server.requestsTo('/Logon')).toHaveLength(2);
  });
});

// `sinces` adds the overlap back to each requested date, so that it can be compared with
// `apiLastUpdated`: with an overlap of 300, a session time of 1000 is requested as 700 and reads
// 1000 again. The `null` of a full download stays `null`.
describe('a refresh', () => {
  /** Some minutes are asked for once more. */
  const sinces = () =>
    server
      .requestsTo('/v2/Feed/List')
      .map(({ updatedSinceDate: since }) => since && (since as number) + appConfig.feedListOverlap);

  it('asks for what has changed', async () => {
    await logon('sam', 'willow');
    const first = (await session()) as UserSession;
    // Two refreshes at once must share one request: the expected `null` belongs to the sign-on,
    // the other entry to both refreshes.
    await Promise.all([refresh(), refresh()]);
    expect(sinces()).toEqual([null, first.apiLastUpdated]);
  });

  it('tries again after a failure, and asks for the same', async () => {
    await logon('sam', 'willow');
    const before = await session();
    server.trouble('/v2/Feed/List', 'refused');
    await refresh();
    // The time stamps may not move on a failure, or the next refresh would skip what changed in
    // between.
    expect(await session()).toEqual(before);
    await refresh();
    expect(sinces()).toEqual([null, before?.apiLastUpdated, before?.apiLastUpdated]);
    // The refresh that succeeded has to clear the error left by the refused one.
    expect(TestBed.inject(HttpService).hasRecentError()).toBe(false);
  });

  it.each([
    ['a null among the farms', [null, { id: 20518 }]],
    ['a null among what a farm imports', [{ id: 20518, configuredProviders: { MINDA_LIVE: null } }]],
    ['no list at all', { id: 20518 }],
  ])('gets through when %s came with an earlier one, and so does a sign-on', async (_, farms) => {
    await logon('sam', 'willow');
    // Written straight to storage, past the code that handles a download, to leave a value that
    // later reads must cope with.
    await TestBed.inject(SessionStorageService).saveValue('feed:FARMS_SUMMARY:farmSummaries', farms);
    expect(await refresh()).toBe(true);
    await TestBed.inject(UserSessionService).logout(true, null, true);
    await logon('sam', 'willow');
    expect(await farmIds()).toEqual([20518]);
  });

  it.each([
    ['null for their list', { FARMS_SUMMARY: null }],
    ['no list', {}],
  ])('of an earlier user leaves the next one no farms, though the server sends %s', async (_, feeds) => {
    await logon('aroha', 'totara');
    await TestBed.inject(UserSessionService).logout(true, null, true);
    // Neither answer holds farm data, so the sign-on has to delete aroha's list itself; otherwise
    // sam would see her six farms.
    server.answer('/v2/Feed/List', { responseCode: '0', timestamp: 1, feeds });
    await logon('sam', 'willow');
    expect(await farmIds()).toBeFalsy();

    // All of it is asked for until it comes.
    await refresh();
    await refresh();
    // Hands out the farms only if the request has no since date and names their channel. The farms
    // expected below therefore prove that the app still asks for the whole list after two
    // refreshes without it.
    server.answer<{ channels: string[]; updatedSinceDate: number | null }>('/v2/Feed/List', (asked) => {
      const isWhole = asked.updatedSinceDate === null && asked.channels.includes('FARMS_SUMMARY');
      const farms = { FARMS_SUMMARY: { data: [{ id: 20518 }] } };
      return { responseCode: '0', timestamp: 2, feeds: isWhole ? farms : {} };
    });
    await refresh();
    expect(await farmIds()).toEqual([20518]);
  });

  it('that is still being stored when its user leaves brings the next one no farms', async () => {
    await logon('aroha', 'totara');
    // Gives aroha's refresh a farm of its own, which would show up at the end if it were stored
    // over sam's.
    recordServer.changeAccess('aroha', { farms: [10234] });
    const [isStoring, goOn] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()];
    const settings = TestBed.inject(SettingsService);
    // Stops the refresh in the middle of storing. Only the first call is replaced, so sam's
    // sign-on saves its settings as usual.
    vi.spyOn(settings, 'saveSettings').mockImplementationOnce(() => {
      isStoring.resolve();
      return goOn.promise;
    });
    const refreshing = refresh();
    await isStoring.promise;
    await TestBed.inject(UserSessionService).logout(true, null, true);
    const signingOn = logon('sam', 'willow');
    // The three are aroha's sign-on, her refresh and sam's sign-on. Waiting for the third makes
    // sure that sam's download is under way before her storing goes on.
    await vi.waitFor(() => expect(server.requestsTo('/v2/Feed/List')).toHaveLength(3));
    goOn.resolve();
    await Promise.all([refreshing, signingOn]);
    expect(await farmIds()).toEqual([20518]);
    expect(await session()).toMatchObject({ userName: 'sam' });
  });

  it('that comes too late leaves the next user alone', async () => {
    await logon('aroha', 'totara');
    // Here the answer itself is late, not the storing: it is released only after sam has signed
    // on.
    const late = server.hold('/v2/Feed/List');
    const refreshing = refresh();
    await late.arrived;
    await TestBed.inject(UserSessionService).logout(true, null, true);
    await logon('sam', 'willow');
    const [sam, published] = [await session(), [] as string[]];
    // Subscribed after aroha has left, so that an event can come only from what follows.
    TestBed.inject(EventService).subscribe('user:logout-initiated', () => published.push('signed out'));
    late.release();
    await refreshing;
    expect(await session()).toEqual(sam);
    expect(await farmIds()).toEqual([20518]);
    expect(published).toEqual([]);
  });

  it('keeps what was saved while it was under way', async () => {
    await logon('sam', 'willow');
    const farmService = TestBed.inject(FarmService);
    const [treatment] = await farmService.load('animalTreatments');
    // The list is asked for before the edit is saved and answered after it, so the download must
    // not replace the newer record.
    const asked = server.hold('/v2/Feed/List');
    const refreshing = refresh();
    await asked.arrived;
    const saved = await farmService.save('animalTreatments', asNew({ ...treatment, notes: 'Left hind' }));
    asked.release();
    await refreshing;
    expect(await farmService.load('animalTreatments')).toContainEqual(saved);
  });

  it('removes a record on the server that was accepted without a response, then refused, and then removed here', async () => {
    await logon('sam', 'willow');
    const farmService = TestBed.inject(FarmService);
    const [known] = await farmService.load('animalTreatments');
    const treatments = ['A', 'B'].map((externalGUID) => ({
      ...known,
      externalGUID,
      id: null,
      lastChanged: null,
    }));
    // The server stores the records, but the device doesn't learn of it and keeps them queued as
    // new.
    server.trouble('/v2/Feed/Post', 'answer lost');
    await farmService.saveUnlessRefused('animalTreatments', treatments.map(asNew));
    recordServer.makeTrouble({ what: 'refuse-records', times: 1 });
    await farmService.submitQueuedRecords();
    // The device has never had an id for A. It must still send the removal and not just drop the
    // record as one that was never sent.
    await farmService.save('animalTreatments', asNew({ ...treatments[0], active: false }));
    const onServer = () =>
      recordServer
        .records('TORV_GENERIC_TREATMENTS', 20518)
        .flatMap(({ externalGUID, active }) => (externalGUID === 'A' ? active : []));
    // One entry for each record with this GUID, so `[true]` also shows that sending A again has
    // made no duplicate.
    expect(onServer()).toEqual([true]);
    await refresh();
    expect(onServer()).toEqual([false]);
  });

  it('sends what is new even when nothing can be downloaded, and an edit once it knows what others have changed', async () => {
    await logon('sam', 'willow');
    const farmService = TestBed.inject(FarmService);
    const [treatment] = await farmService.load('animalTreatments');
    const fresh = { ...treatment, externalGUID: 'new', id: null, lastChanged: null };
    server.offline = true;
    for (const record of [{ ...treatment, notes: 'Left hind' }, fresh])
      await farmService.save('animalTreatments', asNew(record));
    server.offline = false;
    // One array for each post request, holding the GUIDs sent in it.
    const sent = () =>
      (server.requestsTo('/v2/Feed/Post') as { payloads: FeedPostPayload[] }[]).map(({ payloads }) =>
        payloads.map(({ method }) => (method.object as AnimalTreatment).externalGUID),
      );
    // With this download failing, the new record goes out alone, and the edit of a known one waits
    // for the next refresh. The lists below also show that the new record is not sent twice.
    server.trouble('/v2/Feed/List', 'silent');
    await refresh();
    expect(sent()).toEqual([['new']]);
    await refresh();
    expect(sent()).toEqual([['new'], [treatment.externalGUID]]);
    expect(await farmService.hasQueuedChanges()).toBe(false);
  });
});

describe('signing out', () => {
  it('tells once that the server has ended a session, and again of the next one', async () => {
    const sessions = TestBed.inject(UserSessionService);
    const published: unknown[] = [];
    TestBed.inject(EventService).subscribe('user:logout-initiated', () => published.push('ended'));
    // `updateSession` forgets the refused session. Without that, an equal token in the second
    // round would count as already reported, and no event would follow.
    for (const times of [1, 2]) {
      // A server may give the same token again.
      await signIn();
      const ended = (await session()) as UserSession;
      // Both calls find the session current, but the first one notes its token as refused, so the
      // second returns early.
      await Promise.all([sessions.endRefusedSession('', ended), sessions.endRefusedSession('', ended)]);
      // `endRefusedSession` doesn't wait for the sign-out that it starts.
      await vi.waitFor(async () => expect(await session()).toBeNull());
      expect(published).toHaveLength(times);
    }
  });

  it('waits for an open form when the server has ended the session', async () => {
    form = Promise.withResolvers();
    await logon('sam', 'willow');
    const published: unknown[] = [];
    TestBed.inject(EventService).subscribe('user:logout-completed', (reason) => published.push(reason));
    recordServer.changeAccess('sam', { password: 'rimu' });
    await refresh();

    const farmService = TestBed.inject(FarmService);
    const farm = await farmService.loadCurrentFarmSummary();
    const [treatment] = await farmService.load('animalTreatments');
    await farmService.save('animalTreatments', asNew({ ...treatment, notes: 'Left hind' }));
    // The session has been refused, yet its farm is still there and the record can be saved,
    // because the sign-out waits for `form`.
    expect([farm?.id, published]).toEqual([20518, []]);
    expect(await farmService.hasQueuedChanges()).toBe(true);

    form.resolve();
    // The reason and the extra hint, joined by a space.
    await vi.waitFor(() =>
      expect(published).toEqual([`${messages.passwordChanged} ${messages.entriesKept}`]),
    );
    expect(await session()).toBeNull();
  });

  it('by choice is not told of twice', async () => {
    form = Promise.withResolvers();
    await logon('sam', 'willow');
    const sessions = TestBed.inject(UserSessionService);
    await sessions.endRefusedSession('', (await session())!);
    await sessions.logout(true, null, true);
    // Spied on only after the user's own sign-out, whose event is not meant here. When the form
    // closes, `signOutWhenDone` finds the session gone and must stay silent.
    const publish = vi.spyOn(TestBed.inject(EventService), 'publish');
    form.resolve();
    // An event that must not come can't be waited for, so this leaves it some time to appear.
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect(publish).not.toHaveBeenCalled();
  });

  it('ends the session once, with or without a connection', async () => {
    await logon('sam', 'willow');
    const published: unknown[] = [];
    TestBed.inject(EventService).subscribe('user:logout-completed', (reason) => published.push(reason));
    server.offline = true;
    const sessions = TestBed.inject(UserSessionService);
    // The mutex in `endSession` gives the session to the first call only; the second finds none
    // and sends nothing. It also passes `false` for publishing, so one event is expected.
    await Promise.all([sessions.logout(false, 'Session expired', true), sessions.logout(true, null, false)]);
    expect(await session()).toBeNull();
    expect(published).toEqual(['Session expired']);
    // A sign-out leaves the farms on the device.
    expect(await farmIds()).toEqual([20518]);
  });
});
