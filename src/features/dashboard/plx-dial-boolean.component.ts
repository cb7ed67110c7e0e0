/*
 * Draws a tick in a highlighted ring if its input is true, and a dash in a muted ring if not. The
 * same input picks the label for screen readers.
 */
import { Component, input } from '@angular/core';

/** Whether a pillar was met, before the framework's current version. */
@Component({
  selector: 'app-plx-dial-boolean',
  template: `
    <svg viewBox="0 0 73 73" role="img" [attr.aria-label]="isDialTicked() ? 'Met' : 'Not met'">
      <circle class="border" cx="36.5" cy="36.5" r="36" />
      <circle class="ring" cx="36.5" cy="36.5" r="31.6" [class.ticked]="isDialTicked()" />
      <path [class.ticked]="isDialTicked()" [attr.d]="isDialTicked() ? 'm29 38 5 6 10-13' : 'M31 36.5h11'" />
    </svg>
  `,
  styles: `
    :host {
      flex: none;
      width: 32px;
      height: 32px;
    }
    svg {
      display: block;
      fill: none;
      stroke: var(--disabled);
      stroke-width: 4;
    }
    .border {
      stroke-width: 1;
    }
    .ring {
      stroke-width: 7.6;
    }
    .ticked {
      stroke: var(--secondary);
    }
  `,
})
export class PlxDialBooleanComponent {
  /**
   * Has to be a definite answer: the pillar header shows its status icon instead while its own
   * value is `undefined`, so that is not drawn as "Not met".
   */
  readonly isDialTicked = input.required<boolean>();
}
