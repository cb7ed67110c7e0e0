/*
 * Runs the date field inside a page that feeds each reported value back, with the calendar
 * replaced by a mock of `openModal`. `open` sets up page and mock, and the returned `choose` plays
 * a tap on the date followed by an answer from the calendar. The cases then compare the reported
 * half-days, written as wall time: 00:00 stands for the morning, 12:00 for the afternoon.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { formatDate } from '@/core/dates/format';
import { type HalfDay, type Moment } from '@/core/dates/time';
import { NavigationService } from '@/navigation/navigation.service';
import { button, tap } from '@/testing/fields';

import { DateAmPmDisplayComponent } from './date-ampm-display.component';

/**
 * The offset is fixed at New Zealand's summer time, so the dates used here have to lie in summer.
 */
const at = (wall: string) => Date.parse(`${wall}+13:00`) as HalfDay;
const wall = (time: Moment) => formatDate(time, 'YYYY-MM-DD HH:mm');

/** Hands the field what it reports, as pages do. */
@Component({
  imports: [DateAmPmDisplayComponent],
  template: `
    <app-date-ampm-display
      label="Start Date"
      [value]="date()"
      [minDate]="minDate()"
      [latest]="latest()"
      [showAmPm]="showAmPm()"
      (valueChange)="take($event)"
    />
  `,
})
class Page {
  readonly date = signal<Moment>(at('2027-01-01T12:00'));
  readonly minDate = signal(0);
  readonly latest = signal<HalfDay | null>(null);
  readonly showAmPm = signal(true);
  /**
   * Only what the field reports is listed; a date that a test sets itself is not.
   */
  readonly reports: string[] = [];

  take(date: Moment) {
    this.reports.push(wall(date));
    this.date.set(date);
  }
}

// Only `Date` is faked: real timers and promises go on running, so waiting for the fixture can
// finish.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: at('2027-01-01T14:07') }));
afterEach(() => void vi.useRealTimers());

async function open(setUp: (page: Page) => void = () => undefined) {
  const openModal = vi.fn();
  TestBed.configureTestingModule({
    providers: [{ provide: NavigationService, useValue: { openModal } }],
  });
  const fixture = TestBed.createComponent(Page);
  // Runs before the first rendering, so the field starts out with these limits.
  setUp(fixture.componentInstance);
  await fixture.whenStable();
  const choose = async (day?: string) => {
    // Without a day the calendar resolves to `undefined`, as if closed without an answer. With
    // one, it returns midnight, so the half has to come from the field.
    openModal.mockResolvedValueOnce(day && { choice: 'Confirm', selectedTimestamp: at(`${day}T00:00`) });
    (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('app-date-display button')?.click();
    await fixture.whenStable();
    // The second argument of the latest call: what the calendar was asked to offer.
    return openModal.mock.lastCall?.[1] as { maxTime: Moment; timestamp: Moment };
  };
  return { fixture, page: fixture.componentInstance, choose };
}

it('keeps day and half apart', async () => {
  const { fixture, page, choose } = await open();
  expect(button(fixture, 'PM').getAttribute('aria-pressed')).toBe('true');
  expect(button(fixture, 'Start Date Friday 1 January 2027')).toBeTruthy();

  const asked = await choose('2026-12-30');
  // No limit was given, so the calendar ends one month after today, 1 January.
  expect(wall(asked.maxTime)).toBe('2027-02-01 00:00');
  await tap(fixture, 'AM');
  await choose(undefined);
  // The chosen day keeps the afternoon of the earlier value, then AM moves it to 00:00. The
  // cancelled calendar adds no third report.
  expect(page.reports).toEqual(['2026-12-30 12:00', '2026-12-30 00:00']);
  expect(button(fixture, 'Start Date Wednesday 30 December 2026')).toBeTruthy();
});

it('follows the page to another day', async () => {
  const { fixture, page } = await open();
  page.date.set(at('2026-11-20T12:00'));
  await fixture.whenStable();
  // Only the half is tapped, so the day in the report must come from the page's new value.
  await tap(fixture, 'AM');
  expect(page.reports).toEqual(['2026-11-20 00:00']);
});

it('offers no morning before the earliest half-day', async () => {
  const { fixture, page, choose } = await open(({ date, minDate }) => {
    date.set(at('2026-12-31T00:00'));
    minDate.set(at('2026-12-30T12:00'));
  });
  await choose('2026-12-30');
  // The field stood on a morning, but the earliest half-day is the afternoon of the 30th, so the
  // day moves to 12:00 and AM disappears.
  expect(page.reports).toEqual(['2026-12-30 12:00']);
  expect(() => button(fixture, 'AM')).toThrow();
  await choose('2026-12-31');
  await tap(fixture, 'AM');
  expect(page.reports.at(-1)).toBe('2026-12-31 00:00');
});

it('offers no afternoon after the latest half-day', async () => {
  const { fixture, page, choose } = await open(({ date, latest }) => {
    date.set(at('2026-12-30T12:00'));
    latest.set(at('2026-12-31T00:00') as HalfDay);
  });
  // The latest half-day is also the calendar's limit. As it is a morning, choosing the 31st turns
  // the afternoon into 00:00.
  expect(wall((await choose('2026-12-31')).maxTime)).toBe('2026-12-31 00:00');
  expect(page.reports).toEqual(['2026-12-31 00:00']);
  expect(() => button(fixture, 'PM')).toThrow();
  await choose('2026-12-30');
  await tap(fixture, 'PM');
  expect(page.reports.at(-1)).toBe('2026-12-30 12:00');
});

it('reports a date without a half as its morning', async () => {
  const { page, choose } = await open(({ showAmPm }) => showAmPm.set(false));
  await choose('2026-12-30');
  // The value before was at 12:00, but that half isn't carried over while the choice of halves is
  // hidden.
  expect(page.reports).toEqual(['2026-12-30 00:00']);
});
