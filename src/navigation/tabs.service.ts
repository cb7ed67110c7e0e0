import { Injectable } from '@angular/core';

import type { NavigationStack } from './navigation-stack';

export interface Tab {
  readonly index: number;
  /** Empty until the tab is selected for the first time. */
  readonly stack: NavigationStack;
}

export interface TabSet {
  getSelected(): Tab;
  getByIndex(index: number): Tab;
  select(tab: Tab): Promise<void>;
}

/** The tabs, and the way of a new record through them: from the record button to the saved record and back. */
@Injectable({ providedIn: 'root' })
export class TabsService {
  setTabInfo(_tabs: TabSet | null, _diaryTabIndex: number): void {
    throw new Error('not built yet');
  }

  isCurrentTabDiaryTab(): boolean {
    throw new Error('not built yet');
  }

  isAddFlowCompleted(): boolean {
    throw new Error('not built yet');
  }

  startAddFlow(_tabs: TabSet, _diaryTab: Tab): Promise<void> {
    throw new Error('not built yet');
  }

  finishAddFlow(): void {
    throw new Error('not built yet');
  }

  cancelAddFlow(_tabs: TabSet): Promise<void> {
    throw new Error('not built yet');
  }

  cleanupAddFlow(): void {
    throw new Error('not built yet');
  }

  navigateToVantelleTimeline(_tabs: TabSet, _diaryTab: Tab): Promise<void> {
    throw new Error('not built yet');
  }

  navigateToVantelleMhcRecordings(_tabs: TabSet, _diaryTab: Tab): Promise<void> {
    throw new Error('not built yet');
  }

  navigateToSupportMilkSection(_tabs: TabSet, _supportTab: Tab): Promise<void> {
    throw new Error('not built yet');
  }
}
