/*
 * Checks what subscribers and publishers may rely on: the order of delivery, unsubscribing, the
 * handles and what happens when a handler fails. Each test gets a service of its own with a fake
 * `ErrorHandler`, so subscriptions and handle numbers don't carry over.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { EventService } from './event.service';

const handleError = vi.fn();
let events: EventService;

beforeEach(() => {
  // The mock is shared by the tests, so its earlier calls have to go.
  handleError.mockReset();
  TestBed.configureTestingModule({ providers: [{ provide: ErrorHandler, useValue: { handleError } }] });
  events = TestBed.inject(EventService);
});

it('hands what was published to each subscriber at once, in the order of their subscriptions', () => {
  const heard: unknown[] = [];
  events.subscribe('user:logout-initiated', (...payload) => heard.push(['first', ...payload]));
  events.subscribe('user:logout-initiated', (byUser) => heard.push(['second', byUser]));
  events.subscribe('app:resumed', (...payload: unknown[]) => heard.push(payload));

  events.publish('user:logout-initiated', false, 'Signed in elsewhere');
  events.publish('app:resumed');

  // The second handler takes just the first value of the payload. The empty list is 'app:resumed',
  // which has none.
  expect(heard).toEqual([['first', false, 'Signed in elsewhere'], ['second', false], []]);
});

it('delivers news that a handler publishes before the next handler hears the first', () => {
  const heard: string[] = [];
  // The inner `publish` runs to its end within this handler, so 'record' is heard before 'feed'.
  events.subscribe('feed:refreshed', () => events.publish('record:updated', []));
  events.subscribe('record:updated', () => heard.push('record'));
  events.subscribe('feed:refreshed', () => heard.push('feed'));

  events.publish('feed:refreshed');

  expect(heard).toEqual(['record', 'feed']);
});

it('reaches nobody who has unsubscribed, not even while the news is on its way', () => {
  const closed = vi.fn();
  // `second` is declared below, but it is read only when the event is published, and has its value
  // by then. Its subscription is still in the copy that `publish` walks through, so only the check
  // before each call holds it back.
  events.subscribe('app:resumed', () => events.unsubscribe(second));
  const second = events.subscribe('app:resumed', closed);
  const third = events.subscribe('app:resumed', closed);
  events.unsubscribe(third);

  events.publish('app:resumed');

  expect(closed).not.toHaveBeenCalled();
});

it('counts handles on, and reports a second release', () => {
  const report = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const first = events.subscribe('app:resumed', () => undefined);
  events.unsubscribe(first);
  expect(report).not.toHaveBeenCalled();
  events.unsubscribe(first);
  expect(report).toHaveBeenCalledOnce();
  // Handles count from 1, and a released one isn't given out again.
  expect([first, events.subscribe('app:resumed', () => undefined)]).toEqual(['1', '2']);
});

it("spares the publisher and the other subscribers a handler's failure, and hands it on", () => {
  const failure = new Error('no such paddock');
  const other = vi.fn();
  events.subscribe('feed:refreshed', () => {
    throw failure;
  });
  events.subscribe('feed:refreshed', other);

  events.publish('feed:refreshed');

  expect(other).toHaveBeenCalledOnce();
  expect(handleError).toHaveBeenCalledExactlyOnceWith(failure);
});
