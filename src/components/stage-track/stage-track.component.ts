/*
 * Draws one mark for each stage and derives its look from comparing its position with the current
 * index. Each stage but the first also draws the line to the one before it. That line's numbers
 * depend on a `--mark` of 16px: 2px thick and 7px from the top, it meets the middle of the marks,
 * and 8px at either end keep it out of them.
 */
import { Component, input } from '@angular/core';

import {
  type StatusMark,
  StatusThrobberComponent,
} from '@/components/status-throbber/status-throbber.component';

/** The stages of a record or the steps of a form, and the current one. It has the colour of its text. */
@Component({
  selector: 'app-stage-track',
  imports: [StatusThrobberComponent],
  host: { role: 'list' },
  template: `
    @for (stage of stages(); track stage) {
      <span
        role="listitem"
        [class.ahead]="mark($index) === 'none'"
        [attr.aria-current]="$index === at() ? 'step' : null"
      >
        <app-status-throbber [mode]="mark($index)" />
        {{ stage }}
      </span>
    }
  `,
  styles: `
    :host {
      --mark: 16px;
      --ring: 1.5;
      container-type: inline-size;
      display: grid;
      grid-auto-flow: column;
      grid-auto-columns: minmax(0, 1fr);
      font-size: var(--text-small);
      font-weight: 600;
      text-align: center;
    }
    span {
      position: relative;
      display: grid;
      place-content: start center;
      justify-items: center;
    }
    .ahead {
      font-weight: 400;
    }
    span + span::before {
      content: '';
      position: absolute;
      top: 7px;
      right: calc(50% + 8px);
      left: calc(-50% + 8px);
      border-top: 2px solid;
      opacity: 0.45;
    }
    app-status-throbber {
      margin-bottom: var(--gap-2);
    }
    /* Large text: the name in the middle stands beneath its neighbours. */
    @container (width < 15rem) {
      span:nth-child(2):not(:last-child) app-status-throbber {
        margin-bottom: calc(var(--gap-2) + 1lh);
      }
    }
  `,
})
export class StageTrackComponent {
  /**
   * The names also identify the rendered stages, so they should differ within a list.
   */
  readonly stages = input.required<readonly string[]>();
  /** The index of the current stage, `stages.length` after the last one, `undefined` while unknown. */
  readonly at = input<number>();

  /**
   * With three stages and an index of 1, the marks are 'checked', 'pulse' and 'none'. An index of
   * 3 checks all of them.
   */
  protected mark(position: number): StatusMark | undefined {
    const at = this.at();
    // Comes first, and compares with `undefined` because 0 is a valid index. Without a mode not
    // even a ring is drawn, whereas 'none' would show the stage as still ahead.
    if (at === undefined) return undefined;
    if (position === at) return 'pulse';
    return position < at ? 'checked' : 'none';
  }
}
