/*
 * Draws one round button per dial, with the value inside and the title below it. The parent passes
 * the dials in; a tap pushes the page that the dial opens and then reports the tap to analytics.
 * Screen readers get title and value together from the button's label, which is why the visible
 * title is hidden from them.
 */
import { Component, inject, input } from '@angular/core';

import { NavigationStack } from '@/navigation/navigation-stack';
import { type PlainPage } from '@/navigation/page-names';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { type TimelineDial } from './diary-kind';

/** How much was recorded lately, in a row that scrolls sideways. */
@Component({
  selector: 'app-dials',
  template: `
    @for (dial of dials(); track dial.opens) {
      <div>
        <button
          [class]="dial.tone"
          [class.long]="dial.value.length > 3"
          [attr.aria-label]="dial.title + ': ' + dial.value"
          (click)="open(dial.opens)"
        >
          {{ dial.value }}
        </button>
        <span aria-hidden="true">{{ dial.title }}</span>
      </div>
    }
  `,
  styles: `
    :host {
      display: flex;
      justify-content: safe center;
      gap: var(--gap-3);
      /* Full width on tablets, so that all dials are visible or it is clear that there are more. */
      margin-inline: calc(-1 * var(--beside));
      padding: 0 var(--gap-4) var(--gap-2);
      overflow-x: auto;
      scrollbar-width: none;
    }
    div {
      flex: none;
      width: min-content;
      min-width: calc(var(--dial) + 14px);
      text-align: center;
    }
    span {
      display: block;
      font-size: var(--text-mark);
      font-weight: 600;
      color: var(--ink-soft);
    }
    button {
      display: grid;
      place-items: center;
      width: var(--dial);
      height: var(--dial);
      margin: 0 auto 6px;
      border: 5px solid var(--disabled);
      border-radius: 50%;
      background: var(--card);
      color: var(--ink-soft);
      font-size: var(--text-large);
      font-weight: 700;
    }
    .long {
      font-size: var(--text-soft);
    }
    .done {
      border-color: var(--secondary);
      color: var(--secondary-ink);
    }
    .begun {
      border-color: var(--warning);
      color: var(--warning-ink);
    }
  `,
})
export class DialsComponent {
  readonly dials = input<readonly TimelineDial[]>();

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationStack = inject(NavigationStack);

  protected open(page: PlainPage) {
    // Not awaited: the tap is reported at once, however long the page takes to open.
    void this.navigationStack.push(page);
    this.gaService.trackEvent('Vantelle_Timeline_DialTap');
  }
}
