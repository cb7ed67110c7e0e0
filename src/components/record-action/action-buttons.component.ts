import { Component, input } from '@angular/core';

import { type RecordAction } from './record-action';

/** What can be done with a record now: the first action stands out, the others step back. */
@Component({
  selector: 'app-action-buttons',
  template: `
    @for (action of actions(); track action) {
      <button class="button" [class.red]="action.tone === 'danger'" (click)="action.run(records())">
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
    .button + .button:not(.red) {
      background: none;
      box-shadow: inset 0 0 0 var(--border) var(--disabled);
      color: var(--ink);
    }
    :host(.inverted) .button {
      background: var(--light);
      color: var(--secondary-ink);
    }
  `,
})
export class ActionButtonsComponent<T> {
  readonly actions = input.required<readonly RecordAction<T>[]>();
  readonly records = input.required<readonly T[]>();
}
