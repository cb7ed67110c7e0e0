/*
 * Draws one SVG path, either from the shared drawings by its name or as handed in by the caller.
 * Both inputs are optional, and without them the icon keeps its room but shows nothing.
 */
import { Component, computed, input } from '@angular/core';

import { type Drawing, drawings, type IconName } from './drawings';

/** Has the colour of the surrounding text and the size `--icon`. Screen readers ignore it. */
@Component({
  selector: 'app-icon',
  host: { 'aria-hidden': 'true' },
  template: `<svg viewBox="0 0 24 24"><path [attr.d]="path()" /></svg>`,
  styles: `
    :host {
      display: block;
      flex: none;
      width: var(--icon);
      height: var(--icon);
    }
    svg {
      display: block;
      fill: none;
      stroke: currentColor;
      stroke-width: 2;
      stroke-linecap: round;
      stroke-linejoin: round;
    }
  `,
})
export class IconComponent {
  readonly name = input<IconName>();
  readonly drawing = input<Drawing>();
  /**
   * The name wins if both are set.
   */
  protected readonly path = computed(() => {
    const name = this.name();
    return name ? drawings[name] : this.drawing();
  });
}
