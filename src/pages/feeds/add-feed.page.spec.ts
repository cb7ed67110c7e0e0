import { TestBed } from '@angular/core/testing';

import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { NavigationService } from '@/navigation/navigation.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { FeedApplication } from '@/records/feed-application';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { tap } from '@/testing/fields';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { AddFeedPage } from './add-feed.page';

it('counts a record when it is saved, not each time that somebody tries', async () => {
  const log: string[] = [];
  const done = async () => undefined;
  const server = await emptyDevice();
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertService, useValue: { alert: async () => log.push('alert') } },
      { provide: SpinnerService, useValue: { showSpinnerSendingChanges: done, dismissSpinner: done } },
      {
        provide: FirebaseAnalyticsService,
        useValue: { trackView: done, trackEvent: (name: string) => log.push(name) },
      },
      { provide: NavigationService, useValue: { pushPageDirectlyAtOffset: async () => log.push('left') } },
      { provide: NavigationStack, useValue: { pageOpened: done, pageClosed: done } },
    ],
  });
  await signIn();
  const fixture = TestBed.createComponent(AddFeedPage);
  const startsFrom = Object.assign(new FeedApplication(100), {
    feedLocation: 'Paddock',
    groupMobName: 'Herd A',
    paddock: { active: true, paddockExternalGUID: 'North', areaType: 'Fractions', areaGrazed: '1' },
  });
  fixture.componentRef.setInput('startsFrom', startsFrom);
  await fixture.whenStable();
  await tap(fixture, 'Next');

  server.answer('/v2/Feed/Post', { responseCode: '0', payload: [{ successful: false }] });
  await tap(fixture, 'Save');
  await vi.waitFor(() => expect(log).toEqual(['alert']));
  server.offline = true;
  await tap(fixture, 'Save');
  await vi.waitFor(() => expect(log).toEqual(['alert', 'AddFeedSave', 'left']));
});
