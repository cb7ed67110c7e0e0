/*
 * Starts the whole app once on a stubbed phone and makes the plug-ins refuse calls, to show that
 * the user can go on working. The first group of tests refuses each stubbed plug-in method once at
 * four moments, the others refuse session reads or deletions until told to accept. App, server and
 * `saved` are shared by all tests, so every check also covers the drenches that earlier tests
 * saved.
 */
import { TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { asNew } from '@/records/merge/edit';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { RefreshService } from '@/server/feed/refresh.service';

import { createRecordServer } from '../../dev-server/record-server.ts';
import { pluginStubs } from '../../e2e/phone/plugin-stubs.ts';
import { WholeApp } from './whole-app';

const operations = Object.entries(pluginStubs).flatMap(([plugIn, methods]) =>
  Object.keys(methods).map((method) => [plugIn, method] as const),
);
const farm = 20518;
const server = createRecordServer();

describe('A phone', () => {
  let app: WholeApp;
  const saved: string[] = [];

  beforeAll(async () => (app = await WholeApp.of(server)));
  beforeEach(() => {
    // Empties the array in place, so the app keeps writing to the same one.
    app.faults.length = 0;
    app.phone.accept();
  });

  async function signOut() {
    TestBed.inject(EventService).publish('user:logout-initiated', true);
    await app.opened('login');
  }

  async function save() {
    const externalGUID = `drench ${saved.length}`;
    const drench = { externalGUID, active: true, farm: { idFarmLogical: farm } } as DrenchTreatment;
    await TestBed.inject(FarmService).save('drenchTreatments', asNew(drench));
    // Noted only after the save has succeeded, so `mustGoOn` never expects a drench whose save
    // failed.
    saved.push(externalGUID);
    await app.settled();
  }

  async function mustGoOn(moment: string) {
    expect(app.faults, moment).toEqual([]);
    expect(app.page(), moment).toBe('tabs');
    const farmService = TestBed.inject(FarmService);
    expect(await farmService.loadCurrentFarmDisplayName(), moment).toBe(`${farm} Willow Bend`);
    const shown = (await farmService.load('drenchTreatments')).map(({ externalGUID }) => externalGUID);
    expect(shown, moment).toEqual(expect.arrayContaining(saved));
  }

  // Run in this order for each method; the change of users comes last and ends signed in again.
  const moments = {
    'a start': () => app.start(),
    'a resume': () => app.resume(),
    'a save': save,
    'a change of users': async () => {
      await signOut();
      await app.signIn();
    },
  };

  it.each(operations)('may refuse %s.%s once', async (plugIn, method) => {
    for (const [moment, pass] of Object.entries(moments)) {
      // Set anew for each moment, since one refusal is used up by one call.
      app.phone.refuseOnce(plugIn, method);
      await pass();
      await mustGoOn(moment);
    }
    app.phone.accept();
    // A refused call may have delayed an upload, so this refreshes until the server has all that
    // was saved.
    await vi.waitFor(async () => {
      await TestBed.inject(RefreshService).refresh();
      const known = server.records('TORV_DRENCHES_TREATMENTS', farm).map(({ externalGUID }) => externalGUID);
      expect(known).toEqual(expect.arrayContaining(saved));
    });
  });

  it.each([
    ['comes back', () => app.resume()],
    ['signs in', () => app.signIn()],
  ])('that gives out no session while it is locked opens the farm when its user %s', async (way, go) => {
    // Refuses each read until `accept`, unlike `refuseOnce`, so that a resume fails as the start
    // did.
    app.phone.refuse('SecureStorage', 'internalGetItem');
    await app.start();
    await app.resume();
    expect([app.page(), app.faults]).toEqual(['login', []]);
    app.phone.accept();
    await go();
    await app.opened('tabs');
    await mustGoOn(way);
  });

  it('that deletes no session opens the farm for nobody after a sign-out', async () => {
    await app.start();
    app.phone.refuse('SecureStorage', 'internalRemoveItem');
    await signOut();
    await app.start();
    expect(app.page()).toBe('login');
    await app.resume();
    expect(app.page()).toBe('login');
    await app.signIn();
    // Another start shows that the new session is found although the old one could not be deleted.
    await app.start();
    await mustGoOn('a sign-in');
  });
});
