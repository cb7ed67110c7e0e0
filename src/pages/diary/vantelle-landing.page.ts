/*
 * Shows the farm's diary in three tabs and keeps its data live. The current tab starts from the
 * `openTab` input and drives both the view that is counted and whether the timeline is loaded. A
 * single `diary` value supplies the To Do count and the time of the last sync, and it is undefined
 * until the first load is done. Entering the page also resets the add flow that the record page
 * works with.
 */
import { Component, computed, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { FarmSelectorComponent } from '@/components/farm-selector/farm-selector.component';
import { IconComponent } from '@/components/icon/icon.component';
import { MenuComponent } from '@/components/menu/menu.component';
import { OnlineStatusBarComponent } from '@/components/online-status-bar/online-status-bar.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { type FilterTab, FilterTabsComponent } from '@/components/filter-tabs/filter-tabs.component';
import { formatDate } from '@/core/dates/format';
import { TankerEtaComponent } from '@/features/dashboard/tanker-eta.component';
import { DialsComponent } from '@/features/diary/dials.component';
import { DiaryService } from '@/features/diary/diary.service';
import { recordingsMenu } from '@/features/diary/diary-menus';
import { DiaryTimelineComponent } from '@/features/diary/diary-timeline.component';
import { PullToSyncComponent } from '@/features/diary/pull-to-sync.component';
import { SyncButtonComponent } from '@/features/diary/sync-button.component';
import { TodoGroupsComponent } from '@/features/diary/todo-groups.component';
import { NavigationStack } from '@/navigation/navigation-stack';
import { Page } from '@/navigation/pages/page';
import { TabsService } from '@/navigation/tabs.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { live } from '@/server/farm-data/live';

/**
 * These values are also the keys in `countView` and the values in `tabs`, so a new tab has to be
 * added in both places.
 */
type DiaryTab = 'todo' | 'timeline' | 'recordings';

/** The diary, which is the app's first page. */
@Component({
  selector: 'page-vantelle-landing',
  imports: [
    DialsComponent,
    DiaryTimelineComponent,
    FarmSelectorComponent,
    FilterTabsComponent,
    IconComponent,
    IonContent,
    PullToSyncComponent,
    SyncButtonComponent,
    MenuComponent,
    OnlineStatusBarComponent,
    PageHeaderComponent,
    TankerEtaComponent,
    TodoGroupsComponent,
  ],
  templateUrl: './vantelle-landing.page.html',
  styleUrl: './vantelle-landing.page.css',
})
export class VantelleLandingPage extends Page {
  readonly openTab = input<DiaryTab>('todo');
  readonly openMhc = input(false);

  private readonly diaryService = inject(DiaryService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationStack = inject(NavigationStack);
  private readonly tabsService = inject(TabsService);

  /**
   * Writable, yet tied to the input: a tap on a tab overrides it, and a new `openTab` value sets
   * it again.
   */
  protected readonly currentTab = linkedSignal(() => this.openTab());
  /** Loaded when the tab is first opened, and kept up to date from then on. */
  private readonly withTimeline = linkedSignal<DiaryTab, boolean>({
    source: this.currentTab,
    computation: (tab, before) => tab === 'timeline' || !!before?.value,
  });
  protected readonly diary = live({
    // As the flag doesn't fall back to false, a reload caused by `record:updated` still includes
    // the timeline when another tab is showing.
    load: () => this.diaryService.loadDiary(this.withTimeline()),
    topics: ['record:updated'],
  });
  /**
   * Until the diary has loaded, the To Do count is undefined rather than 0.
   */
  protected readonly tabs = computed((): FilterTab[] => [
    { value: 'todo', label: 'To Do', count: this.diary()?.todos.today.length },
    { value: 'timeline', label: 'Timeline' },
    { value: 'recordings', label: 'Recordings' },
  ]);
  protected readonly lastSync = computed(() => formatDate(this.diary()?.lastSync, 'D MMM h:mma'));
  protected readonly timelineLimit = signal(30);
  protected readonly recordingsMenu = recordingsMenu;
  private readonly content = viewChild.required(IonContent);

  protected override onInit() {
    this.countView();
    // Pushed on top of the diary, so that the diary lies beneath the opened page. The view of the
    // starting tab has been counted by then.
    if (this.openMhc()) void this.navigationStack.push('MhcFarmSummaryPage');
  }

  protected override pageDidEnter() {
    this.tabsService.cleanupAddFlow();
  }

  override shouldShowMenu() {
    return true;
  }

  /**
   * The tab is set first because `countView` reads it. The cast trusts the caller: a string other
   * than the three values would find no view name.
   */
  protected changeTab(tab: string) {
    this.currentTab.set(tab as DiaryTab);
    void this.content().scrollToTop();
    this.countView();
  }

  protected openCollections() {
    void this.navigationStack.push('CollectionsPage');
  }

  private countView() {
    const views = {
      todo: 'Vantelle_ToDo',
      timeline: 'Vantelle_Timeline',
      recordings: 'Vantelle_Recordings',
    } as const;
    // Counts the tab that is current at the time of the call, both at the start and after each
    // change.
    this.gaService.trackView(views[this.currentTab()]);
  }
}
