/*
 * Runs the whole app against a record server from the dev-server folder, with a phone object that
 * records the calls made to its plugins. The cases share one app, so each empties the list of
 * calls before it starts the app, and then judges the start or the resume by the calls that
 * follow.
 */
import { TestBed } from '@angular/core/testing';

import { RefreshService } from '@/server/feed/refresh.service';
import { WholeApp } from '@/testing/whole-app';

import { createRecordServer } from '../../dev-server/record-server.ts';

describe('The app on a phone', () => {
  let app: WholeApp;
  beforeAll(async () => (app = await WholeApp.of(createRecordServer())));

  /** A resume during the download of the start would wait for that one. */
  const startIsDone = () => TestBed.inject(RefreshService).refresh();
  // For vi.waitFor, which by default gives up after one second.
  const patience = { timeout: 10_000 };
  const downloads = () =>
    app.phone.callsTo('CapacitorHttp', 'post').filter(({ url }) => String(url).endsWith('/Feed/List'));

  it.each(['start', 'resume'] as const)('does the rest of a %s beside what a link asks for', async (way) => {
    const { phone } = app;
    const link =
      'corvanevantelle://?destination=request-otp&targetApp=kestrow&originalLaunchQueryString=otp%3D1';
    // On a resume, the start gets no link; it arrives through openLink below instead.
    phone.launchAddress = way === 'start' ? link : undefined;
    phone.calls.length = 0;
    await app.start();
    // AppStartupService initializes the screen orientation last, so by this call the awaited steps
    // before it are done.
    await vi.waitFor(() => expect(phone.callsTo('ScreenOrientation', 'lock')).toHaveLength(1), patience);
    if (way === 'resume') {
      await startIsDone();
      // Without this, a download of the start would satisfy the check for one after the resume.
      phone.calls.length = 0;
      await phone.pause();
      await phone.openLink(link);
      await app.settled();
    }
    await vi.waitFor(() => expect(document.body.textContent).toContain('wants to log in as you'), patience);
    await vi.waitFor(() => expect(downloads()).not.toEqual([]), patience);
    expect(app.faults).toEqual([]);
  });

  it.each(['refuse', 'close the question', 'allow'] as const)(
    'asks once whether it may notify: %s',
    async (answer) => {
      const { phone } = app;
      await app.settled();
      Object.assign(phone, { launchAddress: undefined, notifications: 'prompt', whenAskedToNotify: answer });
      phone.calls.length = 0;
      const questions = () => phone.callsTo('FirebaseMessaging', 'requestPermissions');
      const tokens = () => phone.callsTo('FirebaseMessaging', 'getToken').length;
      await app.start();
      await vi.waitFor(() => expect(questions()).toHaveLength(1), patience);
      await startIsDone();
      // Counted after the start's refresh, so that only the resume can raise the numbers.
      const [known, registered] = [downloads().length, tokens()];
      await app.resume();
      await vi.waitFor(() => expect(downloads().length).toBeGreaterThan(known), patience);
      if (answer === 'allow') await vi.waitFor(() => expect(tokens()).toBeGreaterThan(registered), patience);
      else expect(tokens()).toBe(0);
      // Still one, counted over the start and the resume together.
      expect(questions()).toHaveLength(1);
    },
  );
});
