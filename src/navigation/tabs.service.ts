import { computed, inject, Injectable, signal } from '@angular/core';

import { ActiveStack } from './active-stack';
import { NavigationService } from './navigation.service';
import type { Tab, TabSetComponent } from './tabs/tab-set.component';

/** How the record chooser comes in: slowly enough to be seen as one step up. */
const rising = { animated: true, duration: 500 };

interface AddFlow {
  readonly tab: Tab;
  readonly startingLength: number;
  readonly savedTab: Tab;
}

/** The tabs, and the way of a new record through them: from the record button to the saved record, and back. */
@Injectable({ providedIn: 'root' })
export class TabsService {
  private readonly activeStack = inject(ActiveStack);
  private readonly navigationService = inject(NavigationService);

  private readonly tabs = signal<TabSetComponent | null>(null);
  private readonly addFlowStatus = signal<'NotStarted' | 'Started' | 'Completed'>('NotStarted');
  private diaryTabIndex = 0;
  private addFlow?: AddFlow;
  private isOpeningDiary = false;

  /** The page on top needs the whole screen: no tab bar, no record button. */
  readonly isFullScreen = computed(
    () => this.activeStack.current()?.currentPage()?.shouldHideTabs?.() ?? false,
  );

  /** New tabs end an add flow that began in the old ones. */
  setTabInfo(tabs: TabSetComponent | null, diaryTabIndex: number): void {
    this.tabs.set(tabs);
    this.diaryTabIndex = diaryTabIndex;
    this.addFlow = undefined;
    this.addFlowStatus.set('NotStarted');
  }

  /** Does nothing if other tabs have already replaced these. */
  removeTabInfo(tabs: TabSetComponent): void {
    if (this.tabs() === tabs) this.setTabInfo(null, this.diaryTabIndex);
  }

  isCurrentTabDiaryTab(): boolean {
    const tabs = this.tabs();
    if (!tabs) console.warn('TabsService.isCurrentTabDiaryTab: no tabs');
    return tabs?.getSelected()?.index === this.diaryTabIndex;
  }

  /** From the record button until the record is saved. */
  isAddFlowStarted(): boolean {
    return this.addFlowStatus() === 'Started';
  }

  isAddFlowCompleted(): boolean {
    return this.addFlowStatus() === 'Completed';
  }

  /** Opens the record chooser on the diary tab. Completes when it has come in. */
  async startAddFlow(tabs: TabSetComponent, diaryTab: Tab): Promise<void> {
    const savedTab = tabs.getSelected() ?? diaryTab;
    if (!diaryTab.stack.length()) {
      if (this.isOpeningDiary) return;
      this.isOpeningDiary = true;
      await tabs.select(diaryTab).finally(() => (this.isOpeningDiary = false));
    }
    // Pages that are just closing must not count.
    await diaryTab.stack.idle();
    // The new flow replaces the pages of a finished one that are still open.
    const startingLength =
      this.addFlow && this.isAddFlowCompleted() ? this.addFlow.startingLength : diaryTab.stack.length();
    this.addFlow = { tab: diaryTab, startingLength, savedTab };
    const opening = this.navigationService.pushPageDirectlyAtIndex(
      diaryTab.stack,
      'RecordPage',
      {},
      rising,
      startingLength,
    );
    void tabs.select(diaryTab);
    this.addFlowStatus.set('Started');
    await opening;
  }

  finishAddFlow(): void {
    this.addFlowStatus.set('Completed');
  }

  /** Returns to the tab in which the flow was started. */
  async cancelAddFlow(tabs: TabSetComponent): Promise<void> {
    if (!this.addFlow) return;
    this.leaveAddFlow(this.addFlow);
    await tabs.select(this.addFlow.savedTab);
  }

  cleanupAddFlow(): void {
    if (this.isAddFlowCompleted()) this.addFlowStatus.set('NotStarted');
  }

  async navigateToVantelleTimeline(tabs: TabSetComponent, diaryTab: Tab): Promise<void> {
    await tabs.select(diaryTab);
    await diaryTab.stack.setRoot('VantelleLandingPage', { openTab: 'timeline' });
  }

  async navigateToVantelleMhcRecordings(tabs: TabSetComponent, diaryTab: Tab): Promise<void> {
    await this.navigationService.uncoverPages();
    await tabs.select(diaryTab);
    await diaryTab.stack.setRoot('VantelleLandingPage', { openTab: 'recordings', openMhc: true });
    // The chooser of new records may have been open.
    this.addFlowStatus.set('NotStarted');
  }

  async navigateToSupportMilkSection(tabs: TabSetComponent, supportTab: Tab): Promise<void> {
    await this.navigationService.uncoverPages();
    await tabs.select(supportTab);
    await supportTab.stack.setRoot('SupportLandingPage', { expandMilk: true });
    if (this.addFlow && this.isAddFlowStarted()) this.leaveAddFlow(this.addFlow);
  }

  private leaveAddFlow({ tab, startingLength }: AddFlow) {
    void this.navigationService.popPagesAboveStackLength(tab.stack, startingLength);
    this.addFlowStatus.set('NotStarted');
  }
}
