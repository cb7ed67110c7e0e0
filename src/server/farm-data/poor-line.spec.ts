/*
 * Runs the farm service against the development record server over a line that is slow, silent or
 * breaks off, and compares what the phone shows and still queues with what the server holds. Edits
 * go through `farmService` and `line`, while a second user saves directly on `recordServer` and so
 * isn't slowed down. `refresh` moves the clock, syncs, and checks the time of the last sync along
 * the way. The record server is shared by the tests, so it has to start afresh before the line and
 * the logon.
 */
import { TestBed } from '@angular/core/testing';

import { AppVersionService } from '@/core/device/app-version.service';
import { type AnyRecord } from '@/records/feed-object-base';
import { asNew } from '@/records/merge/edit';
import { kindOf } from '@/records/record-lists';
import { RefreshService } from '@/server/feed/refresh.service';
import { LogonService } from '@/server/session/logon.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { FakeServer, type Trouble } from '@/testing/fake-server';
import { farmTime } from '@/testing/farm-time';
import { recordLike, savedLists } from '@/testing/record-like';
import { emptyDevice } from '@/testing/signed-in';

import { signOn } from '../../../dev-server/api-client.ts';
import { identityOf } from '../../../dev-server/record-kinds.ts';
import { createRecordServer } from '../../../dev-server/record-server.ts';
import { Chance } from '../../../dev-server/sample/chance.ts';
import { FarmService } from './farm.service';

const farm = 10234;
const minutes = 60_000;
const treatments = 'TORV_GENERIC_TREATMENTS';
const recordServer = createRecordServer({ clock: { time: () => Date.now() } });
let line: FakeServer;
let farmService: FarmService;

beforeEach(async () => {
  // Only `Date` is faked: real timers and promises still run, but the clock stands still until it
  // is set. The record server asks `Date.now()` at each call, so it follows the same clock.
  vi.useFakeTimers({ now: farmTime('2026-10-14 08:00'), toFake: ['Date'] });
  recordServer.startAfresh();
  line = new FakeServer(recordServer);
  await emptyDevice(line);
  await TestBed.inject(AppVersionService).initialize();
  await TestBed.inject(LogonService).logon('aroha', 'totara');
  farmService = TestBed.inject(FarmService);
  await farmService.selectFarmById(farm);
});
afterEach(() => vi.useRealTimers());

const pass = (time: number) => vi.setSystemTime(Date.now() + time);
const lastSync = async () => (await TestBed.inject(UserSessionService).loadSession())!.localLastUpdated;

/** Returns whether all was sent and the news have come, which "Last Sync" must agree with. */
async function refresh(): Promise<boolean> {
  // The clock doesn't run by itself, so without this step a new sync might get the same time as
  // the one before, and the comparison below would fail.
  pass(11 * minutes);
  const before = await lastSync();
  const isInStep = await TestBed.inject(RefreshService).refresh();
  expect((await lastSync()) > before).toBe(isInStep);
  return isInStep;
}

it.each([
  ['sends an edit after 6 seconds of news', 6, true],
  ['keeps an edit that would go out after 16 seconds of news, and shows those', 16, false],
])('%s', async (_what, seconds, isSent) => {
  const [cow, other] = await farmService.load('animalTreatments');
  const onServer = () => recordServer.records(treatments, farm).find(({ id }) => id === cow.id);
  line.answersTake = seconds * 1000;
  const begun = Date.now();
  expect(
    await farmService.save('animalTreatments', { record: { ...cow, notes: 'mine' }, seen: [cow] }),
  ).toBeNull();
  // Answers take 6 or 16 seconds here, so saving has to return before one could have come.
  expect(Date.now() - begun).toBeLessThanOrEqual(5000);
  const tane = await signOn(recordServer, 'tane');
  // This goes to the server without passing the slow line. The news has to be shown in both cases,
  // even where the phone's own edit must wait.
  await tane.save(treatments, { ...other, notes: 'his' });

  expect(await refresh()).toBe(isSent);
  expect(onServer()?.['notes'] === 'mine').toBe(isSent);
  const shown = await farmService.load('animalTreatments');
  expect(shown.find(({ id }) => id === other.id)).toMatchObject({ notes: 'his' });
});

it.each([
  ['refuses one', { successful: false }, true],
  ['says nothing of one', null, false],
])('is in step, or not, when of two records the server %s', async (_what, result, isInStep) => {
  line.offline = true;
  for (const drench of await farmService.load('drenchTreatments'))
    await farmService.save('drenchTreatments', { record: { ...drench, notes: 'mine' }, seen: [drench] });
  line.offline = false;
  // The first record gets the result of the case, and the other is taken. A refusal is an answer,
  // so the phone is in step; `null` is none, so it isn't. The first record stays in the queue
  // either way.
  line.answer<{ payloads: object[] }>('/v2/Feed/Post', ({ payloads }) => ({
    responseCode: '0',
    payload: payloads.map((_, index) => (index ? { successful: true } : result)),
  }));
  expect(await refresh()).toBe(isInStep);
  expect(await farmService.hasQueuedChanges()).toBe(true);
});

it('gets past a record that never gets an answer, and brings the news', async () => {
  const [treated, odd, ...others] = (await farmService.load('animalTreatments')).slice(0, 14);
  const notes = () => recordServer.records(treatments, farm).filter((record) => record['notes'] === 'mine');
  line.offline = true;
  // Of 14 records one is left for the other user, and six edits are queued on either side of the
  // odd one. So it can neither be reached last nor be skipped as the first.
  for (const cow of [...others.slice(6), odd, ...others.slice(0, 6)])
    await farmService.save('animalTreatments', { record: { ...cow, notes: 'mine' }, seen: [cow] });
  line.offline = false;
  const post = line.post.bind(line);
  // Any post that holds the odd record stays without an answer, whatever else is in it. The others
  // can only arrive in requests that leave it out.
  line.post = (url, body, ...limits) => {
    if ('payloads' in body && JSON.stringify(body).includes(odd.externalGUID!))
      line.trouble('/v2/Feed/Post', 'silent');
    return post(url, body, ...limits);
  };
  const tane = await signOn(recordServer, 'tane');
  await tane.save(treatments, { ...treated, notes: 'his' });

  // No refresh may claim to be complete while the odd record waits, yet the news and the other
  // edits have to come through within these six.
  for (let times = 0; times < 6; times++) expect(await refresh()).toBe(false);
  expect(notes()).toHaveLength(others.length);
  expect(await farmService.countQueuedChanges()).toBe(1);
  const shown = await farmService.load('animalTreatments');
  expect(shown.find(({ id }) => id === treated.id)).toMatchObject({ notes: 'his' });
});

const change = { notes: 'changed on a poor line' };
/**
 * A draw of 1 means trouble: with a `count` of 3, a 2 or a 3 lets the request pass.
 */
const oneIn = (count: number, trouble: Trouble) => {
  const chance = new Chance(trouble);
  return () => (chance.between(1, count) === 1 ? trouble : undefined);
};

it.each<[string, number, () => Trouble | undefined]>([
  ['that takes 6 seconds for each answer', 6000, () => undefined],
  ['that breaks in the middle of answers', 0, oneIn(3, 'answer lost')],
  ['on which the server answers 503 now and then', 0, oneIn(3, 'busy')],
])(
  'brings records of every kind to the server once, on a line %s',
  async (_what, answersTake, mishap) => {
    const onServer = (channel: string) => recordServer.records(channel, farm);
    const counts = new Map(savedLists.map((name) => [name, onServer(kindOf(name).channel).length]));
    line.answersTake = answersTake;
    const post = line.post.bind(line);
    line.post = (url, ...request) => {
      const trouble = mishap();
      if (trouble) line.trouble(url.split('/wexmoor-web').at(-1)!, trouble);
      return post(url, ...request);
    };

    const expected = new Map<string, object>();
    for (const name of savedLists) {
      const { channel, getExternalObjectId } = kindOf(name);
      const added = recordLike(onServer(channel)[0], name);
      const changed = (await farmService.load(name, { includeInactive: true })).at(-1) as AnyRecord;
      // A clone, so that the expectation stays as it was even if saving changes the record. Of the
      // changed record only the new note is expected, as its other fields aren't in question.
      expected.set(`${channel} ${getExternalObjectId(added)}`, structuredClone(added));
      expected.set(`${channel} ${getExternalObjectId(changed)}`, change);
      await farmService.save(name, asNew(added));
      await farmService.saveUnlessRefused(name, [{ record: { ...changed, ...change }, seen: [changed] }]);
      if (await refresh()) expect(await farmService.countQueuedChanges()).toBe(0);
    }
    // Requests may fail in any round, so what is left gets up to 20 more. If something still waits
    // after that, the checks below show it.
    for (let times = 0; times < 20 && (await farmService.hasQueuedChanges()); times++) await refresh();

    for (const name of savedLists) {
      const { channel } = kindOf(name);
      // Exactly one more than before: when an answer was lost, the record is posted again, and
      // that must not create it twice.
      expect(onServer(channel), channel).toHaveLength(counts.get(name)! + 1);
      for (const record of onServer(channel)) {
        const key = `${channel} ${identityOf(channel, record)}`;
        expect(record, key).toMatchObject(expected.get(key) ?? {});
        // Records that the test hasn't touched are compared with an empty object, which they
        // match. Those found are crossed off, so a key that remains at the end belongs to a record
        // that never arrived.
        expected.delete(key);
      }
    }
    expect([...expected.keys()]).toEqual([]);
  },
  60_000,
);
