/*
 * Pairs labels with counts by position and hands them to the filter tabs. A tap comes back as an
 * event, is stored here and then passed on.
 */
import { Component, computed, input, linkedSignal, output } from '@angular/core';

import { FilterTabsComponent } from './filter-tabs.component';

/** Filter tabs that start with the first one and keep the chosen one themselves. */
@Component({
  selector: 'app-toolbar-tabs',
  imports: [FilterTabsComponent],
  template: `
    <app-filter-tabs [tabs]="tabs()" [selected]="selectedTabLabel()" (tabSelected)="selectTab($event)" />
  `,
})
export class ToolbarTabsComponent {
  readonly tabLabels = input<string[]>([]);
  readonly tabBadgeCounts = input<number[]>([]);
  readonly tabSelected = output<string>();

  /**
   * The label is also the value, so labels must differ.
   */
  protected readonly tabs = computed(() =>
    this.tabLabels().map((label, position) => ({
      value: label,
      label,
      count: this.tabBadgeCounts()?.[position],
    })),
  );
  readonly selectedTabLabel = linkedSignal<string[], string | undefined>({
    source: this.tabLabels,
    // What was selected, even if only by default, outlives a new list of labels. An empty list
    // gives `undefined`.
    computation: (labels, before) => before?.value ?? labels[0],
  });

  selectTab(label: string) {
    this.selectedTabLabel.set(label);
    this.tabSelected.emit(label);
  }
}
