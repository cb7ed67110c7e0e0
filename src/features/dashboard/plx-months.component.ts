import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  effect,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  viewChild,
} from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { LinkedWordsComponent } from '@/components/linked-words/linked-words.component';
import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { formatDate } from '@/core/dates/format';
import { type Day } from '@/core/dates/time';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type PageCall } from '@/navigation/way-to';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { type MonthCard } from './month-cards';

const countedAs = { milk: 'Milk', animals: 'Animals', environment: 'Env' } as const;

/**
 * The months of a pillar as cards to swipe through, the current one first. `month-cards.ts` makes them:
 * `<app-plx-months pillarType="animals" [viewItems]="cards()" (displayMonthUpdated)="month.set($event)" />`
 */
@Component({
  selector: 'app-plx-months',
  imports: [IconComponent, LinkedWordsComponent, MarkedTextComponent, NgTemplateOutlet],
  templateUrl: './plx-months.component.html',
  styleUrl: './plx-months.component.css',
})
export class PlxMonthsComponent {
  readonly pillarType = input.required<keyof typeof countedAs>();
  /** One for each month up to the current one. */
  readonly viewItems = input<readonly MonthCard[]>([]);
  /** The month that is on display, also when a new one has begun. */
  readonly displayMonthUpdated = output<Day>();

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationStack = inject(NavigationStack);
  private readonly track = viewChild<ElementRef<HTMLElement>>('track');

  /** Stays while another farm's months are loading, so that they open where the person was. */
  private readonly currentMonth = linkedSignal<readonly MonthCard[], Day | undefined>({
    source: this.viewItems,
    computation: (cards, before) => cards.at(-1)?.timestamp ?? before?.value,
  });
  private readonly displayedMonth = linkedSignal(() => this.currentMonth());
  private isMovedByArrow = false;

  constructor() {
    effect(() => {
      const month = this.displayedMonth();
      if (month) this.displayMonthUpdated.emit(month);
    });
    afterRenderEffect((onCleanup) => {
      const track = this.track()?.nativeElement;
      if (!this.currentMonth() || !track) return;
      // Calls at once, and again when a page that was hidden or turned has its place.
      const observer = new ResizeObserver(() => this.showDisplayedMonth(track));
      observer.observe(track);
      onCleanup(() => observer.disconnect());
    });
  }

  protected nameOf({ timestamp }: MonthCard): string {
    return formatDate(timestamp, 'MMMM YYYY');
  }

  protected open(...page: PageCall) {
    void this.navigationStack.push(...page);
  }

  protected move(by: 1 | -1) {
    this.isMovedByArrow = true;
    const track = this.track()!.nativeElement;
    track.scrollBy({ left: by * track.clientWidth, behavior: 'smooth' });
    this.count('Tap');
  }

  protected scrolled(track: HTMLElement) {
    const months = this.viewItems().map(({ timestamp }) => timestamp);
    const place = Math.round((track.scrollLeft / wayOf(track)) * (months.length - 1)) || 0;
    if (months[place] === this.displayedMonth()) return;
    this.displayedMonth.set(months[place]);
    if (!this.isMovedByArrow) this.count('Swipe');
    this.isMovedByArrow = false;
  }

  private showDisplayedMonth(track: HTMLElement) {
    const place = this.viewItems().findIndex(({ timestamp }) => timestamp === this.displayedMonth());
    track.scrollLeft = (wayOf(track) * place) / (this.viewItems().length - 1) || 0;
  }

  private count(what: 'Swipe' | 'Tap') {
    this.gaService.trackEvent(`PLX${countedAs[this.pillarType()]}PillarMonth${what}`);
  }
}

/** From the first card to the last. */
function wayOf({ scrollWidth, clientWidth }: HTMLElement): number {
  return scrollWidth - clientWidth;
}
