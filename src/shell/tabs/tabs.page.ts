/*
 * Turns events and taps into changes of the tabs. Requests can arrive before the first tab has its
 * page, so the listeners go through a promise that pageDidLoad fulfils at its end, and then get
 * the tab set and the diary tab handed to them. The flow of a new record is kept in TabsService,
 * which this page tells which tabs exist and asks whether a flow is under way. The selected index
 * is stored for the session and used at the next start.
 */
import { Component, computed, ElementRef, inject, input, viewChild } from '@angular/core';

import { type IconName } from '@/components/icon/drawings';
import { IconComponent } from '@/components/icon/icon.component';
import { messages } from '@/core/configuration/messages';
import { EventService } from '@/core/events/event.service';
import { listen } from '@/core/events/listen';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { NavigationService } from '@/navigation/navigation.service';
import type { PlainPage } from '@/navigation/page-names';
import { Page } from '@/navigation/pages/page';
import { type Tab, TabSetComponent } from '@/navigation/tabs/tab-set.component';
import { TabsService } from '@/navigation/tabs.service';
import { blockTouchesDuring } from '@/navigation/touches';
import { type FarmSummary } from '@/records/farm-summary';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { FarmService } from '@/server/farm-data/farm.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { lostWaitingTexts } from '../waiting-records';

/**
 * An entry without a title is a tab that can't be chosen as the one to start with.
 */
interface TabButton {
  readonly rootPage: PlainPage;
  readonly title?: string;
  readonly icon?: IconName;
}

/** The index of the selected tab is stored, so the order must not change. */
const tabButtons: readonly TabButton[] = [
  { rootPage: 'VantelleLandingPage', title: 'Diary', icon: 'diary' },
  { rootPage: 'ReportsLandingPage', title: 'Reports', icon: 'reports' },
  // No button of its own: the record button is here.
  { rootPage: 'MyFarmLandingPage' },
  { rootPage: 'MyFarmLandingPage', title: 'My Farm', icon: 'farm' },
  { rootPage: 'SupportLandingPage', title: 'Support', icon: 'support' },
];
const selectedTabIndexKey = 'selectedTabIndex';
/**
 * These two are positions in the list above and have to follow it: the diary is its first entry,
 * support its fifth.
 */
const diaryTabIndex = 0;
const supportTabIndex = 4;

/** The main page after the sign-in: tabs, each with its own stack of pages. */
@Component({
  selector: 'page-tabs',
  imports: [IconComponent, TabSetComponent],
  templateUrl: './tabs.page.html',
  styleUrl: './tabs.page.css',
})
export class TabsPage extends Page {
  /**
   * Goes before the stored index. Left undefined, the page opens on the tab used last.
   */
  readonly initialTabIndex = input<number>();

  protected readonly tabsService = inject(TabsService);
  private readonly alertService = inject(AlertService);
  private readonly eventService = inject(EventService);
  private readonly farmService = inject(FarmService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly navigationService = inject(NavigationService);
  private readonly sessionStorageService = inject(SessionStorageService);

  /**
   * Both lists keep all the entries, also the one without a title, so that an index means the same
   * tab in each of them and in storage.
   */
  protected readonly rootPages = tabButtons.map(({ rootPage }) => rootPage);
  protected readonly buttons = tabButtons.map((button, index) => ({ ...button, index }));
  protected readonly selectedIndex = computed(() => this.tabSet().getSelected()?.index);
  /**
   * Has no value until the view exists, and reading it earlier throws. Constructor code therefore
   * reaches the tabs through the promise below.
   */
  private readonly tabSet = viewChild.required(TabSetComponent);
  /**
   * The index last opened or stored, against which tabChanged compares. It is undefined until the
   * page has loaded.
   */
  private defaultTabIndex?: number;
  /**
   * Set while the next field is initialized, since a promise runs its function at once. That is
   * why the exclamation mark holds.
   */
  private tabsAreReady!: (tabs: TabSetComponent) => void;
  /** Completes when the first tab has its page. */
  private readonly tabs = new Promise<TabSetComponent>((resolve) => (this.tabsAreReady = resolve));

  constructor() {
    super();
    const { tabsService: service } = this;
    listen('farmSelector:selected', () => this.withTabs((tabs) => this.handleFarmSelectedEvent(tabs)));
    listen('farmSelector:replaced', (before, farm) => void this.alertFarmChanged(before, farm));
    // The diary is passed along because it is the target, whichever tab is selected at the time.
    listen('navigateToDiaryTimeline', () =>
      this.withTabs((tabs, diary) => service.navigateToVantelleTimeline(tabs, diary)),
    );
    listen('startAddFlow', () => this.move((tabs, diary) => service.startAddFlow(tabs, diary)));
    // Records are also updated outside the flow of a new one. There is nothing to finish then.
    listen('record:updated', () => {
      if (service.isAddFlowStarted()) service.finishAddFlow();
    });
    listen('cancelAddFlow', () => this.move((tabs) => service.cancelAddFlow(tabs)));
    listen('mhcPushNotification:openedApp', () => {
      this.withTabs(async (tabs, diary) => {
        // The page on top is asked first. If it can't save what it holds, the user stays there and
        // the request is dropped.
        if (await this.navigationService.leaveSaved())
          await service.navigateToVantelleMhcRecordings(tabs, diary);
      });
    });
    listen('supportMilk:open', () => {
      this.withTabs((tabs) => service.navigateToSupportMilkSection(tabs, tabs.getByIndex(supportTabIndex)));
    });
  }

  protected override async pageDidLoad() {
    const tabs = this.tabSet();
    // The service has to know the tabs before one is selected, and before the waiting requests
    // below start to use it.
    this.tabsService.setTabInfo(tabs, diaryTabIndex);
    this.defaultTabIndex = await this.initializeTabIndex();
    await tabs.select(tabs.getByIndex(this.defaultTabIndex));
    // Comes last: requests that arrived meanwhile now run, in the order of their arrival, on a tab
    // that already has its page.
    this.tabsAreReady(tabs);
  }

  protected override onDestroy() {
    this.tabsService.removeTabInfo(this.tabSet());
  }

  override innerStack() {
    return this.tabSet().getSelected()?.stack;
  }

  /** A tap on the selected tab returns to its first page. */
  protected select(index: number) {
    this.move((tabs) => {
      const tab = tabs.getByIndex(index);
      // Removes from position 1 on, so of diary, detail, detail the diary remains. Another tab is
      // selected with its stack as it was left.
      return tab === tabs.getSelected() ? tab.stack.remove(1) : tabs.select(tab);
    });
  }

  /**
   * One button for both directions. It publishes events instead of calling the service, so the
   * constructor's listeners do the work for it and for other publishers of the same events.
   */
  protected record() {
    if (this.tabsService.isAddFlowStarted()) {
      this.eventService.publish('cancelAddFlow');
      this.gaService.trackEvent('AddMenu_Down');
    } else {
      this.eventService.publish('startAddFlow');
      this.gaService.trackEvent('AddMenu_Up');
    }
  }

  protected tabChanged({ index }: Tab) {
    // Opening the page on its first tab ends here and stores nothing. A start with initialTabIndex
    // 0 thus leaves a stored 3 in place for the next start.
    if (index === this.defaultTabIndex) return;
    this.defaultTabIndex = index;
    void this.sessionStorageService.rememberValue(selectedTabIndexKey, index);
  }

  private async initializeTabIndex(): Promise<number> {
    // The index 0 is a valid choice and is kept, as ?? passes over null and undefined but not 0.
    const wanted =
      this.initialTabIndex() ??
      (await this.sessionStorageService.loadValue<number>(selectedTabIndexKey)) ??
      diaryTabIndex;
    // The index 2 has no title and 7 has no entry, so both lead to the diary. A stored 3 stays 3.
    return this.buttons[wanted]?.title ? wanted : diaryTabIndex;
  }

  /** Resets the hidden tabs to their first page. */
  private async handleFarmSelectedEvent(tabs: TabSetComponent) {
    const selected = tabs.getSelected();
    // A tab whose stack is empty was never opened and will get its first page when it is. The
    // selected one is left alone, so the user isn't thrown out of the page on the screen.
    for (const { index } of this.buttons) {
      const tab = tabs.getByIndex(index);
      if (tab !== selected && tab.stack.length())
        await tab.stack.setRoot(tab.rootPage, {}, { animated: false });
    }
  }

  /** Waits until open forms are closed: they still belong to the farm before. Who has no farm left is told at once. */
  private async alertFarmChanged(before: FarmSummary, farm?: FarmSummary) {
    if (farm) await this.navigationService.entriesDone();
    // Without a new farm the second text isn't used, as the message is then the one about missing
    // access.
    const [one, other] = [before, farm].map((it) => this.farmService.formatFarm(it));
    const message = farm
      ? `Your list of farms has changed. The app now shows ${other} instead of ${one}.`
      : messages.noAccessToFarmData;
    // Counted after the wait above, so that records saved by a form that was open until then are
    // included.
    const waiting = lostWaitingTexts(await this.farmService.countLeftBehind());
    await this.alertService.customAlert({
      modalTitle: 'FARM CHANGED',
      modalMessage: [message, ...waiting].join('\n\n'),
    });
  }

  /** Blocks touches meanwhile, so that the second of two quick taps doesn't undo the first. */
  private move(change: (tabs: TabSetComponent, diary: Tab) => Promise<void>): void {
    this.withTabs((tabs, diary) => blockTouchesDuring(this.host, () => change(tabs, diary)));
  }

  private withTabs(change: (tabs: TabSetComponent, diary: Tab) => unknown): void {
    // Before the tabs are ready, calls queue up on the promise. Afterwards it stays fulfilled, so
    // the change starts almost at once, yet still after the current code has ended.
    void this.tabs.then((tabs) => change(tabs, tabs.getByIndex(diaryTabIndex)));
  }
}
