/*
 * Checks which message the bar shows for which status. The first status comes from a fake service,
 * the later ones are published as events, and the text is read after each. The order of the cases
 * matters little to the bar, as each event replaces the whole status, but the pairs of flags show
 * which message wins when several apply.
 */
import { TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { type OnlineStatus, OnlineStatusService } from '@/server/network/online-status.service';

import { OnlineStatusBarComponent } from './online-status-bar.component';

const status = (
  isOnline: boolean,
  hasQueuedChanges: boolean,
  hasSyncError: boolean,
  isPhoneFull = false,
): OnlineStatus => ({ isOnline, hasQueuedChanges, hasSyncError, isPhoneFull });
const offline = /^Network Issues\. Changes will be saved locally\.$/;
const full = 'Your phone can’t keep anything new. Please make some room on it.';
/**
 * `<br />` adds no blank to `textContent`, hence `\s*` after "our". The number comes from the
 * configuration, so any will do.
 */
const wrong = /^Something is wrong\. Please contact our\s*Service Centre on\s+\S.*\.$/;

it('says what is wrong, and nothing when changes only wait', async () => {
  TestBed.configureTestingModule({
    providers: [
      { provide: FirebaseAnalyticsService, useValue: {} },
      {
        provide: OnlineStatusService,
        useValue: { loadMostRecentStatus: async () => status(false, false, false) },
      },
    ],
  });
  // Creating the component also makes it listen, so this has to come before the first event is
  // published.
  const fixture = TestBed.createComponent(OnlineStatusBarComponent);
  const shown = async () => {
    await fixture.whenStable();
    return (fixture.nativeElement as HTMLElement).textContent.trim();
  };
  expect(await shown()).toMatch(offline);
  // `/^$/` stands for an empty bar. The last case is offline and has a sync error as well, yet the
  // full phone comes first.
  for (const [news, expected] of [
    [status(false, true, true), offline],
    [status(true, true, true), wrong],
    [status(true, false, true), /^$/],
    [status(true, true, false), /^$/],
    [status(false, true, true, true), full],
  ] as const) {
    TestBed.inject(EventService).publish('onlineStatus:updated', news);
    expect(await shown()).toMatch(expected);
  }
});
