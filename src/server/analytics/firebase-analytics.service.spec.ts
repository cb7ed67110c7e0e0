/*
 * Checks what reaches the phone's analytics and crash plugins when collection is switched on and
 * off. The service under test is real and runs on a fake Android phone that records plugin calls;
 * the session alone is replaced. Since calls may arrive late, the tests wait for the last expected
 * one before they look at the others.
 */
import { TestBed } from '@angular/core/testing';

import { UserSessionService } from '@/server/session/user-session.service';
import { startOnPhone } from '@/testing/start-on-phone';

import { type FakePhone } from '../../../e2e/phone/fake-phone.ts';
import { FirebaseAnalyticsService } from './firebase-analytics.service';

let phone: FakePhone;
/**
 * `loadSession` reads this at the time of the call, so a test can change the user without a new
 * service; `undefined` means that there is no session.
 */
let userID: number | undefined;
let analytics: FirebaseAnalyticsService;

beforeAll(async () => (phone = await startOnPhone('android')));
beforeEach(() => {
  // The phone is shared by all tests, so its record of calls is emptied in place.
  phone.calls.length = 0;
  const loadSession = async () => (userID ? { userID } : null);
  TestBed.configureTestingModule({
    providers: [{ provide: UserSessionService, useValue: { loadSession } }],
  });
  analytics = TestBed.inject(FirebaseAnalyticsService);
});

it('sends nothing until the user has agreed, and nothing after they have signed out', async () => {
  analytics.trackView('AnimalLanding');
  analytics.trackEvent('Logon');
  expect(phone.calls).toEqual([]);

  await analytics.setCollectionEnabled(true);
  analytics.trackEvent('Logout');
  await analytics.setCollectionEnabled(false);
  analytics.trackEvent('Logon');

  const events = () => phone.callsTo('FirebaseAnalytics', 'logEvent');
  await vi.waitFor(() => expect(events()).toEqual([{ name: 'Logout', params: {} }]));
  expect(phone.callsTo('FirebaseAnalytics', 'setEnabled').map(({ enabled }) => enabled)).toEqual([
    true,
    false,
  ]);
  // Switching off tells analytics but not the crash reports, hence a single call here.
  expect(phone.callsTo('FirebaseCrashlytics', 'setEnabled')).toEqual([{ enabled: true }]);
});

it('names the user of the stored session each time it is switched on', async () => {
  // The loop assigns to the shared `userID`. The first round has no session and so sends no user;
  // the others send 7 and 8 as texts.
  for (userID of [undefined, 7, 8]) await analytics.setCollectionEnabled(true);
  const users = () => phone.callsTo('FirebaseAnalytics', 'setUserId');
  await vi.waitFor(() => expect(users()).toEqual([{ userId: '7' }, { userId: '8' }]));
});

it('sends a screen with its suffix, and an event with its values', async () => {
  await analytics.setCollectionEnabled(true);
  analytics.trackView('TreatmentList_TreatingTab');
  analytics.trackEvent('AddTreatmentCount', { animalCount: 3 });
  const sent = (method: string) => phone.callsTo('FirebaseAnalytics', method);
  await vi.waitFor(() =>
    expect(sent('logEvent')).toEqual([{ name: 'AddTreatmentCount', params: { animalCount: 3 } }]),
  );
  expect(sent('setCurrentScreen')).toMatchObject([{ screenName: 'TreatmentList_TreatingTab' }]);
});
