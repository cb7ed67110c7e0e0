/*
 * Draws one button per action and hands the same records to the action's label and, through the
 * `ActionRunner`, to its run. Tone and position decide the look: a second action without a tone is
 * plain, a "danger" one is red in any position, and a "secondary" one is plain even when it comes
 * first.
 */
import { Component, inject, input } from '@angular/core';

import { ActionRunner } from '@/actions/action-runner';
import { type RecordAction } from '@/actions/record-action';
import { type AnyRecord } from '@/records/feed-object-base';

/** Buttons for a record's actions. The first one stands out. */
@Component({
  selector: 'app-action-buttons',
  template: `
    @for (action of actions(); track action) {
      <button
        class="button"
        [class.red]="action.tone === 'danger'"
        [class.plain]="action.tone === 'secondary' || (!$first && action.tone !== 'danger')"
        (click)="actionRunner.run(action, records())"
      >
        {{ action.label(records()) }}
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--gap-4);
    }
    :host(:empty) {
      display: none;
    }
    .plain {
      background: none;
      box-shadow: inset 0 0 0 var(--border) var(--disabled);
      color: var(--ink);
    }
    :host(.inverted) .button:not(.plain) {
      background: var(--light);
      color: var(--secondary-ink);
    }
    :host(.inverted) .plain {
      box-shadow: inset 0 0 0 var(--border) currentcolor;
      color: var(--light);
    }
  `,
})
export class ActionButtonsComponent<T extends AnyRecord> {
  /**
   * Tracked by identity: an action object that is made anew gets a new button. Without actions the
   * host is empty and takes no space.
   */
  readonly actions = input<readonly RecordAction<T>[]>();
  readonly records = input.required<readonly T[]>();
  protected readonly actionRunner = inject(ActionRunner);
}
