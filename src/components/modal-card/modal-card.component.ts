/*
 * Lays out a small modal page as a single column of rows. With a title, a header comes first whose
 * cross closes the modal through the injected `OpenModal`, and the projected content follows.
 */
import { Component, inject, input } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { OpenModal } from '@/navigation/modals';

/** The frame of small modal pages: a title with a cross that closes them, and the page's own rows below. */
@Component({
  selector: 'app-modal-card',
  imports: [IconComponent],
  template: `
    @if (modalTitle(); as title) {
      <header>
        <h1>{{ title }}</h1>
        <button aria-label="Close" (click)="openModal.close()"><app-icon name="close" /></button>
      </header>
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--gap-4);
      padding: var(--gap-4);
      text-align: center;
      overflow-wrap: anywhere;
      font-size: var(--text-strong);
    }
    header {
      display: grid;
      grid-template-columns: var(--touch) minmax(0, 1fr) var(--touch);
      align-items: center;
      margin: calc(-1 * var(--gap-2)) calc(-1 * var(--gap-2)) 0;
    }
    h1 {
      grid-column: 2;
      font-size: var(--text-control);
      font-weight: 700;
      letter-spacing: 0.06em;
    }
    button {
      display: grid;
      place-items: center;
      min-height: var(--touch);
      color: var(--ink-soft);
    }
  `,
})
export class ModalCardComponent {
  /**
   * Without a title, or with an empty one, the whole header is left out and the cross with it. The
   * page's own rows then have to offer the way out.
   */
  readonly modalTitle = input<string>();
  /**
   * Not optional: the card can't be created where no `OpenModal` is provided, even if it has no
   * title.
   */
  protected readonly openModal = inject(OpenModal);
}
