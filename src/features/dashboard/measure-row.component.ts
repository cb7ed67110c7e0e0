/*
 * Shows one measure as a title above a row of columns, in the order in which they are passed. Each
 * column is a `dt` and `dd` pair that the styles reverse, so that the value stands above its
 * label. The host is the size container: when it gets narrower than 18rem, whatever the width of
 * the screen, the columns become lines with the label at one end and the value at the other.
 */
import { Component, input } from '@angular/core';

import { type MeasureColumn } from './milk-figures';
import { MilkLevelComponent } from './milk-level.component';

/** A measure of the milk, such as litres, for each of a few days. */
@Component({
  selector: 'app-measure-row',
  imports: [MilkLevelComponent],
  template: `
    <h2 class="title">{{ title() }}</h2>
    <dl>
      @for (column of columns(); track $index) {
        <div>
          <dt class="soft">{{ column.label }}</dt>
          <dd>
            @if (column.level) {
              <app-milk-level [level]="column.level" />
            }
            {{ column.value }}
          </dd>
        </div>
      }
    </dl>
  `,
  styles: `
    :host {
      container-type: inline-size;
      display: block;
      padding: var(--gap-3) var(--gap-4);
      background: var(--card);
      box-shadow: 0 0 0 1px var(--line);
    }
    dl {
      display: flex;
      gap: var(--gap-2);
      margin-top: var(--gap-2);
    }
    div {
      display: flex;
      flex: 1;
      flex-direction: column-reverse;
    }
    dd {
      display: flex;
      align-items: center;
      gap: var(--gap-1);
      font-size: var(--text-title);
      font-weight: 600;
      font-variant-numeric: tabular-nums;
    }
    /* Large text: one line for each day. */
    @container (width < 18rem) {
      dl {
        flex-direction: column;
      }
      div {
        flex-direction: row;
        align-items: baseline;
        justify-content: space-between;
      }
    }
  `,
})
export class MeasureRowComponent {
  readonly title = input.required<string>();
  /**
   * Tracked by position, so labels may repeat. A null or absent level leaves out the mark, not the
   * value.
   */
  readonly columns = input.required<readonly MeasureColumn[]>();
}
