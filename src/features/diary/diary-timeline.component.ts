/*
 * Draws the first `limit` entries as buttons and offers View More while others are left. The ages
 * are computed in the template from the signal `now`, which is read from the clock again when the
 * entries change, when the page is entered, when the app resumes and once a minute. A tap on an
 * entry pushes what its `opens` holds. The host is hidden while there are no entries.
 */
import { Component, computed, DestroyRef, inject, Injector, input, linkedSignal, model } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { onPageEntered } from '@/components/page-entered';
import { StatusThrobberComponent } from '@/components/status-throbber/status-throbber.component';
import { Clock } from '@/core/dates/clock';
import { moveFocusOnMore } from '@/navigation/focus';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type WayTo } from '@/navigation/way-to';
import { onResume } from '@/platform/app-lifecycle';

import { timeAgo, type TimelineEntry } from './timeline';

const nextPage = 20;

/** The records that were changed in the last days, by whom, and their status. */
@Component({
  selector: 'app-diary-timeline',
  imports: [IconComponent, StatusThrobberComponent],
  host: { '[hidden]': '!entries()?.length' },
  template: `
    @for (entry of shown(); track $index) {
      <button class="row go entry" (click)="open(entry.opens)">
        <span class="texts">
          <app-status-throbber mode="static" color="secondary" />
          <span class="title">{{ entry.title }}</span>
          <span class="soft">
            {{ timeAgo(entry.date, now()) }}
            @if (entry.changedBy) {
              by <span [class.imported]="entry.isImported">{{ entry.changedBy }}</span>
            }
          </span>
          <span class="soft">{{ entry.status }}</span>
        </span>
      </button>
    }
    @if (shown().length < (entries()?.length ?? 0)) {
      <button class="row low more" (click)="showMore($event)">View More<app-icon name="down" /></button>
    }
  `,
  styles: `
    :host {
      display: block;
      background: var(--card);
      box-shadow: 0 0 0 1px var(--line);
    }
    .texts {
      position: relative;
      display: grid;
      padding-left: 28px;
      overflow-wrap: anywhere;
    }
    app-status-throbber {
      position: absolute;
      top: 5px;
      left: 4px;
      border-radius: 50%;
      background: var(--card);
    }
    .entry::before {
      content: '';
      position: absolute;
      inset: 0 auto 0 calc(var(--gap-4) + 9px);
      border-left: 2px solid var(--line);
    }
    .entry:first-child::before {
      top: var(--gap-5);
    }
    .entry:last-child::before {
      bottom: calc(100% - var(--gap-5));
    }
    .imported {
      font-weight: 700;
    }
  `,
})
export class DiaryTimelineComponent {
  readonly entries = input<readonly TimelineEntry[]>();
  /** How many entries are drawn. */
  readonly limit = model.required<number>();

  /**
   * `slice` copes with a limit beyond the end: with 65 entries and a limit of 30, View More shows
   * 50 and then, at a limit of 70, all 65.
   */
  protected readonly shown = computed(() => this.entries()?.slice(0, this.limit()) ?? []);
  private readonly clock = inject(Clock);
  /**
   * A `linkedSignal` rather than a `computed`, as `lookAgain` has to set it too. New entries reset
   * it, so that a record changed since the last tick isn't dated later than `now`.
   */
  protected readonly now = linkedSignal({ source: this.entries, computation: () => this.clock.now() });
  /**
   * The template reaches only members of the class, so the imported function needs a field.
   */
  protected readonly timeAgo = timeAgo;
  private readonly injector = inject(Injector);
  private readonly navigationStack = inject(NavigationStack);

  constructor() {
    const lookAgain = () => this.now.set(this.clock.now());
    onPageEntered(lookAgain);
    // Timers may be suspended while the app is in the background, so the age is also refreshed on
    // resuming instead of up to a minute later.
    const minutes = setInterval(lookAgain, 60_000);
    const stopListening = onResume(lookAgain);
    // Otherwise the interval would go on after the component is destroyed, and keep it in memory.
    inject(DestroyRef).onDestroy(() => {
      clearInterval(minutes);
      stopListening();
    });
  }

  protected showMore(tap: Event) {
    // The tapped button is removed once all entries are drawn, and the focus on it would be lost.
    moveFocusOnMore(this.injector, tap);
    this.limit.update((limit) => limit + nextPage);
  }

  protected open(wayTo: WayTo) {
    void this.navigationStack.push(...wayTo);
  }
}
