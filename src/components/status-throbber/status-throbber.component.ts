/*
 * Draws a ring for every mode and, depending on the mode, a dot, a tick or a cross inside it. All
 * strokes and fills use `currentColor`, so one style on the host tints the whole mark. The size
 * comes from `--mark`, which a surrounding element has to set. Screen readers skip the mark, so
 * its meaning must be told elsewhere.
 */
import { Component, input } from '@angular/core';

import { type ThemeColor } from '@/components/theme-color';

/**
 * 'none' still draws the empty ring; only an undefined mode draws nothing. 'static' is the dot of
 * 'pulse' without its animation.
 */
export type StatusMark = 'none' | 'pulse' | 'checked' | 'crossed' | 'static';

/** The small round mark of a stage. Without a colour, it has that of the surrounding text. */
@Component({
  selector: 'app-status-throbber',
  host: { 'aria-hidden': 'true', '[style.color]': "color() ? 'var(--' + color() + ')' : null" },
  template: `
    <svg viewBox="0 0 12 12">
      @if (mode()) {
        <circle class="ring" cx="6" cy="6" r="5.5" />
      }
      @switch (mode()) {
        @case ('pulse') {
          <circle class="dot pulse" cx="6" cy="6" r="4" />
        }
        @case ('static') {
          <circle class="dot" cx="6" cy="6" r="4" />
        }
        @case ('checked') {
          <path d="m3.5 6.2 1.8 1.8 3.2-3.6" />
        }
        @case ('crossed') {
          <path d="m4.2 4.2 3.6 3.6m0-3.6-3.6 3.6" />
        }
      }
    </svg>
  `,
  styles: `
    :host {
      display: inline-block;
      flex: none;
      width: var(--mark);
      height: var(--mark);
    }
    svg {
      display: block;
      overflow: visible;
      fill: none;
      stroke: currentColor;
      stroke-linecap: round;
      stroke-linejoin: round;
    }
    .ring {
      stroke-width: var(--ring, 1);
    }
    path {
      stroke-width: 1.4;
    }
    .dot {
      fill: currentColor;
      stroke: none;
    }
    .pulse {
      animation: pulse 1.4s ease-in-out infinite;
    }
    @keyframes pulse {
      50% {
        opacity: 0;
      }
    }
  `,
})
export class StatusThrobberComponent {
  readonly mode = input<StatusMark>();
  /**
   * Becomes the name of a style variable: 'danger' gives `var(--danger)`.
   */
  readonly color = input<ThemeColor>();
}
