/*
 * Draws a list of events as a vertical line of marks with texts beside them. The parent hands in
 * finished `Milestone` objects, and the template turns each into a list item: its mark, its title,
 * then its lines. A title becomes a button only if the milestone has a way to a page, and a tap
 * then pushes that page on the navigation stack. Nothing is sorted or filtered here.
 */
import { Component, inject, input } from '@angular/core';

import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import {
  type StatusMark,
  StatusThrobberComponent,
} from '@/components/status-throbber/status-throbber.component';
import { type Message } from '@/core/texts/markup';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type WayTo } from '@/navigation/way-to';

export interface Milestone {
  /**
   * Passed to the throbber as its mode, so it alone decides which sign stands on the line.
   */
  readonly mark: StatusMark;
  /**
   * Inside the button when `opens` is set, and plain text otherwise.
   */
  readonly title: Message;
  /** A date and further texts. Empty lines aren't shown. */
  readonly lines: readonly Message[];
  /** The page that a tap opens. */
  readonly opens?: WayTo;
}

/** Past and planned events, one below the other. */
@Component({
  selector: 'app-milestones',
  imports: [MarkedTextComponent, StatusThrobberComponent],
  template: `
    <ol>
      @for (milestone of milestones(); track $index) {
        <li>
          <app-status-throbber [mode]="milestone.mark" color="secondary" />
          @if (milestone.opens; as way) {
            <button class="title row go" (click)="stack.push(...way)">
              <app-marked-text [text]="milestone.title" />
            </button>
          } @else {
            <app-marked-text class="title" [text]="milestone.title" />
          }
          @for (line of milestone.lines; track $index) {
            <app-marked-text class="soft" [text]="line" />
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
      top: 3px;
      left: 0;
    }
    li:not(:last-child)::after {
      content: '';
      position: absolute;
      top: 21px;
      bottom: -1px;
      left: 7px;
      border-left: 2px solid var(--line);
    }
    app-marked-text {
      display: block;
      overflow-wrap: anywhere;
    }
    /* All of a milestone that leads somewhere can be tapped. */
    button {
      position: static;
      min-height: 0;
      padding: 0;
      background: none;
    }
    button::before {
      content: '';
      position: absolute;
      inset: 0;
    }
  `,
})
export class MilestonesComponent {
  /**
   * Shown in the order given. Rows are tracked by their index, so two milestones may have the same
   * title.
   */
  readonly milestones = input.required<readonly Milestone[]>();
  /**
   * Used from the template, where `opens` is spread into the arguments of `push`.
   */
  protected readonly stack = inject(NavigationStack);
}
