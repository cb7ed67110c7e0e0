import { TestBed } from '@angular/core/testing';

import { Clock } from '@/core/dates/clock';
import { grazePaddock } from '@/features/paddocks/graze-paddock';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { NavigationService } from '@/navigation/navigation.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type PageParameters } from '@/navigation/page-names';
import { asNew } from '@/records/merge/edit';
import { FeedApplication } from '@/records/feed-application';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { FarmService } from '@/server/farm-data/farm.service';
import { tap } from '@/testing/fields';
import { onPaddock, paddock, sprayed } from '@/testing/land';
import { emptyDevice, signIn } from '@/testing/signed-in';
import { nowIs } from '@/testing/treatments';

import { AddFeedPage } from './add-feed.page';

/**
 * The log belongs to the caller, who passes an array in to inspect it. The providers have to be
 * configured before `signIn` and `createComponent`, because TestBed can't be reconfigured once it
 * has been used.
 */
async function open(log: string[] = []) {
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
      { provide: Clock, useValue: { time: Date.now, now: () => nowIs('5 Jun 09:00') } },
    ],
  });
  await signIn();
  return { server, fixture: TestBed.createComponent(AddFeedPage) };
}

it('counts a record when it is saved, not each time that somebody tries', async () => {
  const log: string[] = [];
  const { server, fixture } = await open(log);
  // Prefilled with a place, a mob and a paddock, so that the test can go straight to Next.
  const startsFrom = Object.assign(new FeedApplication(100), {
    feedLocation: 'Paddock',
    groupMobName: 'Herd A',
    paddock: { active: true, paddockExternalGUID: 'North', areaType: 'Fractions', areaGrazed: '1' },
  });
  fixture.componentRef.setInput('startsFrom', startsFrom);
  await fixture.whenStable();
  await tap(fixture, 'Next');

  // The request itself succeeds, but its one record is refused, which has to count as a failed
  // save.
  server.answer('/v2/Feed/Post', { responseCode: '0', payload: [{ successful: false }] });
  await tap(fixture, 'Save');
  // Compares the whole log, so an event tracked on the failed try would show up here as an extra
  // entry.
  await vi.waitFor(() => expect(log).toEqual(['alert']));
  // Without a connection the save does go through: it is counted once, and then the page closes.
  server.offline = true;
  await tap(fixture, 'Save');
  await vi.waitFor(() => expect(log).toEqual(['alert', 'AddFeedSave', 'left']));
});

/**
 * Takes the parameters that `grazePaddock` would open the page with and sets them directly,
 * without navigating.
 */
const fromPaddock = ({ fixture }: Awaited<ReturnType<typeof open>>) => {
  const [, params] = grazePaddock.opens([paddock('North')], nowIs('5 Jun 09:00'));
  fixture.componentRef.setInput('startsFrom', (params as PageParameters['AddFeedPage']).startsFrom);
};
const fromRecordButton = async ({ fixture }: Awaited<ReturnType<typeof open>>) => {
  await fixture.whenStable();
  await tap(fixture, 'Paddock');
  const paddocks = () =>
    (fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('[role=checkbox]');
  // The list fills in from stored records, so the test waits for its one paddock before clicking
  // it.
  await vi.waitFor(() => expect(paddocks()).toHaveLength(1));
  paddocks()[0].click();
};

it.each([
  ["the paddock's page", fromPaddock],
  ['the record button', fromRecordButton],
])('warns of a paddock that was sprayed, opened from %s', async (_, choosePaddock) => {
  const form = await open();
  const { fixture } = form;
  const farmService = TestBed.inject(FarmService);
  // Paddock and spraying are stored before either way of choosing runs, so the form finds both.
  await farmService.save('paddocks', asNew(paddock('North')));
  await farmService.save('agrichemicalApplicationsV2', asNew(sprayed([onPaddock('North')], '4 Jun AM', 1)));
  // Leaves out status elements inside a hidden part of the form. An element without text still
  // counts, which is why the last check expects one empty string and not an empty list.
  const warnings = () =>
    [...(fixture.nativeElement as HTMLElement).querySelectorAll('[role=status]')]
      .filter((it) => !it.closest('[hidden]'))
      .map((it) => it.textContent.trim());

  await choosePaddock(form);
  // Sprayed on 4 June AM, the paddock is clear by 5 June PM. The clock stands at 5 June AM, one
  // half-day too early, so the warning shows.
  await vi.waitFor(() => expect(warnings()).toEqual(['Clear By: Wed 5 Jun 2024 PM']));
  await tap(fixture, 'Next');
  expect(warnings()).toEqual(['Clear By: Wed 5 Jun 2024 PM']);
  await tap(fixture, 'PM');
  // Feeding in the PM falls on the clearing half-day itself, which is no longer too early.
  expect(warnings()).toEqual(['']);
});
