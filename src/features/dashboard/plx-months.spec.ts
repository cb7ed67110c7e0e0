/*
 * Tests which month the host is told as its cards change, and how the milk figures word a change.
 * `open` mounts the host with its first cards and returns functions that load another time or
 * swipe back. Both wait until the fixture is stable before they read the month, since the
 * component emits it from an effect.
 */
import { Component, computed, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { formatDate } from '@/core/dates/format';
import { monthsSinceLastSeason } from '@/core/dates/seasons';
import { nowAt } from '@/core/dates/time';
import { NavigationStack } from '@/navigation/navigation-stack';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { farmTime } from '@/testing/farm-time';

import { environmentMonthCard, milkMonthCard } from './month-cards';
import { plxDisplayInfo } from './plx-display-info';
import { PlxMonthsComponent } from './plx-months.component';

/**
 * Builds its cards from a time and keeps the month it was last told, as text.
 */
@Component({
  imports: [PlxMonthsComponent],
  template: `
    <app-plx-months pillarType="environment" [viewItems]="cards()" (displayMonthUpdated)="told($event)" />
  `,
})
class Host {
  /**
   * While this is `undefined` there are no cards, as when another farm is loading.
   */
  readonly now = signal<string | undefined>(undefined);
  readonly month = signal('');
  protected readonly cards = computed(() => {
    const now = this.now();
    const months = now ? monthsSinceLastSeason(farmTime(now)) : [];
    return months.map((timestamp) => environmentMonthCard({ timestamp, canCalculateNitrogen: true }));
  });

  protected told(month: number) {
    this.month.set(formatDate(month, 'MMMM YYYY'));
  }
}

async function open(now: string) {
  // This observer never calls back, so the component doesn't scroll the track itself and only
  // `swipeBack` sets its position.
  vi.stubGlobal(
    'ResizeObserver',
    class {
      observe = vi.fn();
      disconnect = vi.fn();
    },
  );
  const trackEvent = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: FirebaseAnalyticsService, useValue: { trackEvent } },
      { provide: NavigationStack, useValue: {} },
    ],
  });
  const fixture = TestBed.createComponent(Host);
  const host = fixture.componentInstance;
  const loads = async (time?: string) => {
    host.now.set(time);
    await fixture.whenStable();
    return host.month();
  };
  await loads(now);
  const swipeBack = async (months: number) => {
    const track = (fixture.nativeElement as Element).querySelector<HTMLElement>('.track')!;
    // Allows 100 pixels from one card to the next. With 24 cards the way is 2300, and two months
    // back is 2100, which the component turns into 2100 / 2300 × 23 = 21, the index of March when
    // May is 23.
    const way = (track.children.length - 1) * 100;
    // Sizes are defined on the element because the DOM's own are read-only. The difference between
    // the two has to equal `way`. They can't be redefined with other values, so swipe the same
    // track again only with the same number of cards.
    Object.defineProperties(track, { scrollWidth: { value: way + 120 }, clientWidth: { value: 120 } });
    track.scrollLeft = way - months * 100;
    track.dispatchEvent(new Event('scroll'));
    await fixture.whenStable();
    return host.month();
  };
  return { loads, month: host.month, swipeBack, trackEvent };
}

it.each([
  ['a refresh', ['2024-05-31 23:59'], 'March 2024'],
  ['another farm', [undefined, '2024-05-31 12:00'], 'March 2024'],
  ['a new month', ['2024-06-01 00:00'], 'June 2024'],
  ['another farm in the new month', [undefined, '2024-06-05 07:00'], 'June 2024'],
])('After %s the host knows which month is on display', async (_, later, expected) => {
  const { loads, month, swipeBack, trackEvent } = await open('2024-05-30 12:00');
  expect(month()).toBe('May 2024');
  expect(await swipeBack(2)).toBe('March 2024');
  // Empty cards keep the current month, and cards that end in the same month don't change it, so
  // March stays. Once the last card is June, the display jumps there.
  for (const time of later) await loads(time);
  expect(month()).toBe(expected);
  // Only the swipe counts; loading cards must not add an event.
  expect(trackEvent.mock.calls).toEqual([['PLXEnvPillarMonthSwipe']]);
});

it.each([
  [12.4, 'up 12%'],
  [-12, 'down 12%'],
  [0, '0%'],
  [undefined, '...'],
])('The milk of a month that changed by %s reads %s', (againstLastSeason, expected) => {
  const now = farmTime('2024-06-01');
  // The first of these months is the start of last season, here June 2023.
  const [timestamp] = monthsSinceLastSeason(now);
  const kgms = { valueString: '9', againstLastSeason };
  // Even a farm without data has an entry for each of these months, so the lookup finds one.
  const quality = plxDisplayInfo({}, nowAt(now)).allMonths.get(timestamp)!;
  const { figures } = milkMonthCard({ timestamp, monthData: kgms, seasonToDate: kgms }, quality);
  // The change is rounded and its sign becomes a word, while zero has neither. No target is given,
  // hence the dots.
  expect(String(figures[1].detail)).toBe(`${expected} Month\n... Target`);
});
