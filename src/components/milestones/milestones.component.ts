import { Component, input } from '@angular/core';

import {
  type StatusMark,
  StatusThrobberComponent,
} from '@/components/status-throbber/status-throbber.component';

export interface Milestone {
  readonly mark: StatusMark;
  readonly title: string;
  /** A date, and what else there is to say. Empty lines aren't shown. */
  readonly lines: readonly string[];
}

/** What has happened and what is still to come, one beneath the other. */
@Component({
  selector: 'app-milestones',
  imports: [StatusThrobberComponent],
  template: `
    <ol>
      @for (milestone of milestones(); track $index) {
        <li>
          <app-status-throbber [mode]="milestone.mark" color="secondary" />
          <div class="title">{{ milestone.title }}</div>
          @for (line of milestone.lines; track $index) {
            <div class="soft">{{ line }}</div>
          }
        </li>
      }
    </ol>
  `,
  styles: `
    :host {
      display: block;
      padding: var(--gap-4) var(--gap-4) 0;
      background: var(--card);
      box-shadow: 0 0 0 1px var(--line);
    }
    li {
      position: relative;
      padding: 0 0 var(--gap-4) 28px;
    }
    app-status-throbber {
      --mark: 16px;
      position: absolute;
      top: calc((1lh - var(--mark)) / 2);
      left: 0;
    }
    li:not(:last-child)::after {
      content: '';
      position: absolute;
      top: 1lh;
      bottom: -1px;
      left: 7px;
      border-left: 2px solid var(--line);
    }
    .soft {
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
})
export class MilestonesComponent {
  readonly milestones = input.required<readonly Milestone[]>();
}
