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
 * The months of a pillar as cards to swipe through, beginning with the current one. Made by `month-cards.ts`:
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
  /** For each month up to the current one. */
  readonly viewItems = input<readonly MonthCard[]>([]);
  /** Also emits when a new month begins. */
  readonly displayMonthUpdated = output<Day>();

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationStack = inject(NavigationStack);
  private readonly track = viewChild<ElementRef<HTMLElement>>('track');

  /** Kept while another farm's months are loading, so that the same month stays on display. */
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
      // Called at once, and again when a hidden or rotated page gets its new size.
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
    const index = Math.round((track.scrollLeft / wayOf(track)) * (months.length - 1)) || 0;
    if (months[index] === this.displayedMonth()) return;
    this.displayedMonth.set(months[index]);
    if (!this.isMovedByArrow) this.count('Swipe');
    this.isMovedByArrow = false;
  }

  private showDisplayedMonth(track: HTMLElement) {
    const index = this.viewItems().findIndex(({ timestamp }) => timestamp === this.displayedMonth());
    track.scrollLeft = (wayOf(track) * index) / (this.viewItems().length - 1) || 0;
  }

  private count(what: 'Swipe' | 'Tap') {
    this.gaService.trackEvent(`PLX${countedAs[this.pillarType()]}PillarMonth${what}`);
  }
}

/** How far it scrolls from the first card to the last. */
function wayOf({ scrollWidth, clientWidth }: HTMLElement): number {
  return scrollWidth - clientWidth;
}
