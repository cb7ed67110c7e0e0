import { Component, input } from '@angular/core';

import {
  type StatusMark,
  StatusThrobberComponent,
} from '@/components/status-throbber/status-throbber.component';

/** The stages of a record or the steps of a form, and how far along we are. It takes the colour of its text. */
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
      display: grid;
      grid-auto-flow: column;
      grid-auto-columns: minmax(0, 1fr);
      font-size: var(--text-small);
      font-weight: 600;
      text-align: center;
    }
    span {
      position: relative;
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
      display: block;
      margin: 0 auto var(--gap-2);
    }
  `,
})
export class StageTrackComponent {
  readonly stages = input.required<readonly string[]>();
  /** The position of the stage we are in; the number of stages once all are behind us, nothing while unknown. */
  readonly at = input<number>();

  protected mark(position: number): StatusMark | undefined {
    const at = this.at();
    if (at === undefined) return undefined;
    if (position === at) return 'pulse';
    return position < at ? 'checked' : 'none';
  }
}
