import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { EventService } from './event.service';

const handleError = vi.fn();
let events: EventService;

beforeEach(() => {
  handleError.mockReset();
  TestBed.configureTestingModule({ providers: [{ provide: ErrorHandler, useValue: { handleError } }] });
  events = TestBed.inject(EventService);
});

it('hands what was published to each subscriber at once, in the order of their subscriptions', () => {
  const heard: unknown[] = [];
  events.subscribeToDrugSelected('First', (...payload) => heard.push(['first', ...payload]));
  events.subscribeToDrugSelected('Second', (drug) => heard.push(['second', drug]));
  events.subscribeToRecordUpdated('Third', (...payload: unknown[]) => heard.push(payload));

  events.publishDrugSelected('DrugsPage', 'Penicillin', 'Antibiotic', true, 'drug');
  events.publishRecordUpdated('FarmService', []);

  expect(heard).toEqual([
    ['first', 'Penicillin', 'Antibiotic', true, 'drug'],
    ['second', 'Penicillin'],
    [[]],
  ]);
});

it('delivers news that a handler publishes before the next handler hears the first', () => {
  const heard: string[] = [];
  events.subscribeToFeedRefreshed('First', () => events.publishRecordUpdated('First', []));
  events.subscribeToRecordUpdated('Second', () => heard.push('record'));
  events.subscribeToFeedRefreshed('Third', () => heard.push('feed'));

  events.publishFeedRefreshed('RefreshService');

  expect(heard).toEqual(['record', 'feed']);
});

it('reaches nobody who has unsubscribed, not even while the news is on its way', () => {
  const closed = vi.fn();
  events.subscribeToPaddockRemoved('PaddockPage', () => events.unsubscribe(second));
  const second = events.subscribeToPaddockRemoved('NotePage', closed);
  const third = events.subscribeToPaddockRemoved('ListPage', closed);
  events.unsubscribe(third);

  events.publishPaddockRemoved('PaddockPage');

  expect(closed).not.toHaveBeenCalled();
});

it('counts handles on, and reports a second release', () => {
  const report = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const first = events.subscribeToAppResumed('Page', () => undefined);
  events.unsubscribe(first);
  expect(report).not.toHaveBeenCalled();
  events.unsubscribe(first);
  expect(report).toHaveBeenCalledExactlyOnceWith('Page unsubscribe from event app:resumed failed');
  expect([first, events.subscribeToAppResumed('Page', () => undefined)]).toEqual(['1', '2']);
});

it("spares the publisher and the other subscribers a handler's failure, and hands it on", () => {
  const failure = new Error('no such paddock');
  const other = vi.fn();
  events.subscribeToFeedRefreshed('Broken', () => {
    throw failure;
  });
  events.subscribeToFeedRefreshed('Sound', other);

  events.publishFeedRefreshed('RefreshService');

  expect(other).toHaveBeenCalledOnce();
  expect(handleError).toHaveBeenCalledExactlyOnceWith(failure);
});

it.each([
  ['subscribeToAgrichemicalApplicationSelected', 'publishAgrichemicalProductSelected'],
  ['subscribeToAgrichemicalAdded', 'publishAgrichemicalApplicationAdded'],
  ['subscribeToArgichemicalUpdated', 'publishAgrichemicalApplicationUpdated'],
  ['subscribeToProductCabinetEntryRemoved', 'publishProductCabinetEntryRemoved'],
  ['subscribeToDashboardLandingPageEnter', 'publishDashboardLandingPageEnter'],
  ['subscribeToLaunchSupportMilkSection', 'publishLaunchSupportMilkSection'],
  ['subscribeOpenedAppFromMhcPushNotification', 'publishOpenedAppFromMhcPushNotification'],
] as const)('%s hears %s, though their names differ from the rule', (subscribe, publish) => {
  const heard = vi.fn();
  const publishAnything: (className: string, ...payload: never[]) => void = events[publish];
  events[subscribe]('Page', heard);
  publishAnything('Page');
  expect(heard).toHaveBeenCalledOnce();
});
