/*
 * Checks that the timeline counts the age of an entry anew when its page is entered, when the app
 * comes back and with each minute. Both cases run the same steps and differ only in the event that
 * `seeAgain` sends.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { NavigationStack } from '@/navigation/navigation-stack';
import { wayTo } from '@/navigation/way-to';

import { DiaryTimelineComponent } from './diary-timeline.component';
import { type TimelineEntry } from './timeline';

const minute = 60_000;
const start = Date.parse('2027-01-02T09:00+13:00');

beforeEach(() => {
  // Other timers stay real, so that awaiting `whenStable` can't hang on one that nobody advances.
  vi.useFakeTimers({ now: start, toFake: ['Date', 'setInterval', 'clearInterval'] });
  TestBed.configureTestingModule({ providers: [{ provide: NavigationStack, useValue: {} }] });
});
afterEach(() => void vi.useRealTimers());

const enterPage = (fixture: ComponentFixture<unknown>) =>
  (fixture.nativeElement as Element).dispatchEvent(new Event('ionViewDidEnter'));

/**
 * Hides the document and shows it again, as happens when the user leaves the app and returns.
 */
function comeBack() {
  const hidden = vi.spyOn(document, 'hidden', 'get');
  for (const isHidden of [true, false]) {
    hidden.mockReturnValue(isHidden);
    document.dispatchEvent(new Event('visibilitychange'));
  }
}

it.each([
  ['its page is', enterPage],
  ['the app is', comeBack],
])('tells anew how long ago something was when %s seen again, and each minute', async (_, seeAgain) => {
  const fixture = TestBed.createComponent(DiaryTimelineComponent);
  document.body.append(fixture.nativeElement as Element);
  const says = async () => {
    await fixture.whenStable();
    return (fixture.nativeElement as Element).querySelector('.soft')!.textContent.trim();
  };
  const entry: TimelineEntry = {
    date: start,
    title: 'Drench, Herd A',
    changedBy: '',
    isImported: false,
    status: '',
    opens: wayTo('PaddocksListPage'),
  };
  fixture.componentRef.setInput('entries', [entry]);
  fixture.componentRef.setInput('limit', 30);
  expect(await says()).toBe('Just Now');

  // Setting the time fires no timer, so "10 Mins Ago" can only come from `seeAgain`. Advancing by
  // a minute then runs the interval, which gives 11.
  vi.setSystemTime(start + 10 * minute);
  seeAgain(fixture);
  expect(await says()).toBe('10 Mins Ago');
  vi.advanceTimersByTime(minute);
  expect(await says()).toBe('11 Mins Ago');
});
