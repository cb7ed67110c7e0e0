import { Component, input } from '@angular/core';

import { type Drawing } from '@/components/icon/drawings';
import { IconComponent } from '@/components/icon/icon.component';

import { type MeasureColumn } from './milk-figures';

const levels: Record<string, { name: string; drawing: Drawing }> = {
  A: { name: 'Alert', drawing: 'M12 4 2.5 20h19zM12 10v4m0 3v.01' },
  G: { name: 'Grade', drawing: 'M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18zm0 4.5v5m0 3.5v.01' },
  M: { name: 'Average', drawing: 'M4 14c2.5-6 5.5-5 8-2s5.5 4 8-2' },
};

/** One measure of the milk, such as litres, and its value on each of a few days. */
@Component({
  selector: 'app-measure-row',
  imports: [IconComponent],
  template: `
    <h2 class="title">{{ title() }}</h2>
    <dl>
      @for (column of columns(); track $index) {
        <div>
          <dt class="soft">{{ column.label }}</dt>
          <dd>
            @if (levels[column.level ?? '']; as level) {
              <app-icon [class]="level.name" [drawing]="level.drawing" />
              <span class="unseen">{{ level.name }}</span>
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
      --icon: var(--icon-small);
      display: flex;
      align-items: center;
      gap: var(--gap-1);
      font-size: var(--text-title);
      font-weight: 600;
      font-variant-numeric: tabular-nums;
    }
    /* Large text: each day has a line of its own. */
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
    .Alert {
      color: var(--warning-ink);
    }
    .Grade {
      color: var(--danger-ink);
    }
    .Average {
      color: var(--ink-soft);
    }
  `,
})
export class MeasureRowComponent {
  readonly title = input.required<string>();
  readonly columns = input.required<readonly MeasureColumn[]>();
  protected readonly levels = levels;
}
