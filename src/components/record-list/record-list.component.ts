import {
  Component,
  computed,
  effect,
  inject,
  Injector,
  input,
  linkedSignal,
  type OnInit,
  runInInjectionContext,
  signal,
  viewChild,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { listen } from '@/core/events/listen';
import { FarmSelectorComponent } from '@/components/farm-selector/farm-selector.component';
import { IconComponent } from '@/components/icon/icon.component';
import { OnlineStatusBarComponent } from '@/components/online-status-bar/online-status-bar.component';
import { onPageEntered } from '@/components/page-entered';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { FilterTabsComponent } from '@/components/toolbar-tabs/filter-tabs.component';
import { type ScreenName } from '@/core/analytics/analytics-names';
import { type Subject } from '@/navigation/actions/subject';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type FeedRecord } from '@/records/feed-object-base';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { RecordRowsComponent } from './record-rows.component';
import { type RecordTab } from './record-tabs';

const firstPage = 50;
const nextPage = 20;

/** A whole list page: the records of a farm under tabs, as `tab(…)` and `section(…)` arrange them. */
@Component({
  selector: 'app-record-list',
  imports: [
    FarmSelectorComponent,
    FilterTabsComponent,
    IconComponent,
    IonContent,
    OnlineStatusBarComponent,
    PageHeaderComponent,
    RecordRowsComponent,
  ],
  templateUrl: './record-list.component.html',
  styles: `
    :host {
      display: contents;
    }
    app-filter-tabs {
      min-height: var(--touch);
    }
    .note {
      padding: var(--gap-4) var(--gap-5) 0;
      text-align: center;
    }
  `,
})
export class RecordListComponent<T extends FeedRecord> implements OnInit {
  readonly title = input.required<string>();
  /** Nothing while the records load. */
  readonly tabs = input.required<readonly RecordTab<T>[] | undefined>();
  /** The tab to start with, when it isn't the first. */
  readonly openTab = input<string>();
  /** Each tab counts as a screen of its own under this name. */
  readonly screenName = input<ScreenName>();
  readonly of = input.required<Subject<T>>();

  /** While a farm's records load, its tabs already stand there, empty. */
  protected readonly shownTabs = linkedSignal<readonly RecordTab<T>[] | undefined, readonly RecordTab<T>[]>({
    source: this.tabs,
    computation: (tabs, before) => tabs ?? before?.value.map((tab) => tab.emptied()) ?? [],
  });
  protected readonly tab = computed(() => {
    const tabs = this.shownTabs();
    const wanted = this.chosenTab() ?? this.openTab();
    return tabs.find(({ value }) => value === wanted) ?? tabs.at(0);
  });
  protected readonly sections = computed(() =>
    this.tab()?.sections.map((section, index) => ({
      ...section,
      key: `${this.tabValue()} ${index}`,
      shown: section.paged ? section.records.slice(0, this.limit()) : section.records,
    })),
  );

  private readonly limit = signal(firstPage);
  private readonly content = viewChild.required(IonContent);
  private readonly chosenTab = signal<string | undefined>(undefined);
  private readonly timesSeen = signal(0);
  private readonly tabValue = computed(() => this.tab()?.value);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly injector = inject(Injector);
  private readonly navigationStack = inject(NavigationStack);

  constructor() {
    onPageEntered(() => this.seen());
    effect(() => {
      const [name, tab] = [this.screenName(), this.tabValue()];
      if (this.timesSeen() && name && tab) this.gaService.trackView(`${name}_${tab}Tab`);
    });
  }

  ngOnInit() {
    // Who has added a record comes back to this list as if it were opened anew.
    for (const topic of ['pageHeaderComponent:cancelAction', this.of().news.added] as const) {
      if (!topic) continue;
      runInInjectionContext(this.injector, () => listen('RecordListComponent', topic, () => this.seen()));
    }
  }

  protected open(record: T) {
    void this.navigationStack.push(...this.of().shownOn(record));
  }

  protected selectTab(value: string) {
    if (value === this.tabValue()) return;
    this.chosenTab.set(value);
    void this.content().scrollToTop();
  }

  protected showMore() {
    this.limit.update((limit) => limit + nextPage);
  }

  private seen() {
    this.timesSeen.update((times) => times + 1);
  }
}
