import { Component, computed, input, linkedSignal, model, viewChild } from '@angular/core';

import { ListPageComponent } from '@/components/list-page/list-page.component';
import { FilterTabsComponent } from '@/components/filter-tabs/filter-tabs.component';
import { type ScreenName } from '@/core/analytics/analytics-names';
import { type RecordScreens } from '@/actions/record-screens';
import { type AnyRecord } from '@/records/feed-object-base';

import { RecordSectionsComponent } from './record-sections.component';
import { type RecordTab } from './record-tabs';

/** A whole list page: the records of a farm under tabs, as `tab(…)` and `section(…)` arrange them. */
@Component({
  selector: 'app-record-list',
  imports: [FilterTabsComponent, ListPageComponent, RecordSectionsComponent],
  template: `
    <app-list-page [title]="title()" [screenName]="tabScreen()" [listName]="of().listName">
      <app-filter-tabs
        aboveList
        [tabs]="shownTabs()"
        [selected]="tab()?.value"
        (tabSelected)="selectTab($event)"
      />
      <app-record-sections [sections]="tab()?.sections" [tab]="tab()?.value" [of]="of()" />
      @for (note of tab()?.notes; track note) {
        <p class="note">{{ note }}</p>
      }
    </app-list-page>
  `,
  styles: `
    :host {
      display: contents;
    }
    app-filter-tabs {
      min-height: var(--touch);
    }
  `,
})
export class RecordListComponent<T extends AnyRecord> {
  readonly title = input.required<string>();
  /** `undefined` while the records load. */
  readonly tabs = input.required<readonly RecordTab<T>[] | undefined>();
  /** The first, unless another is named. */
  readonly openTab = model<string>();
  /** Analytics count each tab as a screen whose name begins with this. */
  readonly screenName = input<ScreenName>();
  readonly of = input.required<RecordScreens<T>>();

  /** While a farm's records load, the tabs are shown empty. */
  protected readonly shownTabs = linkedSignal<readonly RecordTab<T>[] | undefined, readonly RecordTab<T>[]>({
    source: this.tabs,
    computation: (tabs, before) => tabs ?? before?.value.map((tab) => tab.emptied()) ?? [],
  });
  protected readonly tab = computed(() => {
    const tabs = this.shownTabs();
    return tabs.find(({ value }) => value === this.openTab()) ?? tabs.at(0);
  });
  protected readonly tabScreen = computed<ScreenName | undefined>(() => {
    const [name, tab] = [this.screenName(), this.tab()];
    return name && tab && `${name}_${tab.value}Tab`;
  });

  private readonly page = viewChild.required(ListPageComponent);

  protected selectTab(value: string) {
    if (value === this.tab()?.value) return;
    this.openTab.set(value);
    this.page().scrollToTop();
  }
}
