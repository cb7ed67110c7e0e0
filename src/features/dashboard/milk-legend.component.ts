/*
 * Finds the levels that occur in `rows` and draws each once through `app-milk-level`, with its
 * name visible. The list is computed from the input, so it follows a change of rows.
 */
import { Component, computed, input } from '@angular/core';

import { milkLevels, type MeasureRow } from './milk-figures';
import { MilkLevelComponent } from './milk-level.component';

/** Explains the marks in these rows. Hidden from screen readers, as each mark has a name. */
@Component({
  selector: 'app-milk-legend',
  imports: [MilkLevelComponent],
  host: { 'aria-hidden': 'true' },
  template: `
    @for (level of levels(); track level) {
      <app-milk-level [level]="level" [isNamed]="true" />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--gap-2) var(--gap-4);
      padding: var(--gap-3) var(--gap-4);
      font-size: var(--text-soft);
      color: var(--ink-soft);
    }
  `,
})
export class MilkLegendComponent {
  readonly rows = input.required<readonly MeasureRow[]>();
  protected readonly levels = computed(() => {
    const shown = new Set(this.rows().flatMap(({ columns }) => columns.map(({ level }) => level)));
    // Filtering the fixed list sets the order and leaves out null and undefined: M, undefined, A
    // gives A, M.
    return milkLevels.filter((level) => shown.has(level));
  });
}
