import { Component, computed, inject, Injector, input, model } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { StatusThrobberComponent } from '@/components/status-throbber/status-throbber.component';
import { moveFocusOnMore } from '@/navigation/focus';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type WayTo } from '@/navigation/way-to';

import { type TimelineEntry } from './timeline';

const nextPage = 20;

/** What was recorded lately, by whom, and how it stands. */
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
            {{ entry.timeAgoText }}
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
  /** How many of them are drawn. */
  readonly limit = model.required<number>();

  protected readonly shown = computed(() => this.entries()?.slice(0, this.limit()) ?? []);
  private readonly injector = inject(Injector);
  private readonly navigationStack = inject(NavigationStack);

  protected showMore(tap: Event) {
    moveFocusOnMore(this.injector, tap);
    this.limit.update((limit) => limit + nextPage);
  }

  protected open(wayTo: WayTo) {
    void this.navigationStack.push(...wayTo);
  }
}
