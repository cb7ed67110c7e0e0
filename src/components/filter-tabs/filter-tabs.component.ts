/*
 * Draws a button for each tab and reports the value of the tapped one; the selection changes only
 * when the parent passes a new `selected`.
 */
import { Component, input, output } from '@angular/core';

import { formatCount } from './format-count';

export interface FilterTab {
  /**
   * Identifies the tab when drawing, selecting and reporting, so it must be unique within a row.
   */
  value: string;
  label: string;
  count?: number;
}

/** A row of tabs. The page keeps which one is selected. */
@Component({
  selector: 'app-filter-tabs',
  host: { role: 'tablist' },
  template: `
    @for (tab of tabs(); track tab.value) {
      <button
        role="tab"
        [class.on]="tab.value === selected()"
        [attr.aria-selected]="tab.value === selected()"
        (click)="tabSelected.emit(tab.value)"
      >
        <span>{{ tab.label }}</span>&ngsp;
        @if (formatCount(tab.count); as count) {
          <span class="count">{{ count }}</span>
        }
      </button>
    }
  `,
  styleUrl: './filter-tabs.component.css',
})
export class FilterTabsComponent {
  readonly tabs = input.required<readonly FilterTab[]>();
  readonly selected = input<string>();
  readonly tabSelected = output<string>();
  /**
   * Templates reach only members of the class, hence this field for the imported function.
   */
  protected readonly formatCount = formatCount;
}
