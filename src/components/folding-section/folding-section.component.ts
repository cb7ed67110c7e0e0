/*
 * Shows a heading row that opens and closes the content beneath it, and scrolls a newly opened
 * section into view. The open state is a model, so a parent can set it or follow it; the scrolling
 * belongs to the tap alone and doesn't happen when the parent opens the section.
 */
import { afterNextRender, Component, ElementRef, inject, Injector, input, model } from '@angular/core';

import { BadgeComponent } from '@/components/badge/badge.component';
import { IconComponent } from '@/components/icon/icon.component';
import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { type Message } from '@/core/texts/markup';

/** A row that a tap unfolds. Elements with the attribute `inHeading` are shown in the row itself. */
@Component({
  selector: 'app-folding-section',
  imports: [BadgeComponent, IconComponent, MarkedTextComponent],
  template: `
    <button class="row low" [attr.aria-expanded]="open()" (click)="toggle()">
      <span class="heading-and-mark">
        <app-marked-text [text]="heading()" />
        @if (badge(); as badge) {
          <app-badge [label]="badge" [active]="open()" />
        }
        <ng-content select="[inHeading]" />
      </span>
      <app-icon [name]="open() ? 'up' : 'down'" />
    </button>
    @if (open()) {
      <div class="rows"><ng-content /></div>
    }
  `,
  styles: `
    :host {
      display: block;
      scroll-margin-bottom: var(--gap-5);
    }
    button {
      background: var(--fold, var(--card));
    }
    /* What marks the heading moves beneath it before a word would break. */
    .heading-and-mark {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--gap-1) var(--gap-3);
    }
    .heading-and-mark > :first-child {
      flex: 1;
      min-width: min-content;
    }
  `,
})
export class FoldingSectionComponent {
  readonly heading = input.required<Message>();
  readonly badge = input<Message>();
  /**
   * Closing takes the content out of the page, but the parent still creates projected components,
   * even while the section is closed.
   */
  readonly open = model(false);

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  protected toggle() {
    this.open.update((open) => !open);
    // The content is drawn only after the signal has changed, so scrolling at once would measure
    // the closed row. The injector is passed because a click handler runs outside an injection
    // context.
    if (this.open()) afterNextRender(() => this.comeIntoView(), { injector: this.injector });
  }

  /** Otherwise a section at the foot of the screen would open out of sight. */
  private comeIntoView() {
    // With `nearest`, a section that is already fully visible doesn't move. The host's
    // `scroll-margin-bottom` leaves some space beneath it.
    this.host.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  }
}
