/*
 * Shows the landing page with its farm selector, tabs and recordings menu, and can lead straight
 * on to another page. On set-up it selects the tab given by the input, which also reports the
 * view, and then pushes the farm summary if that was asked for and the page exists. Later tab
 * changes take the same path through changeTab, so selecting and reporting stay together.
 */
import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { FarmSelectorComponent } from '@/components/farm-selector/farm-selector.component';
import { MenuComponent } from '@/components/menu/menu.component';
import { OnlineStatusBarComponent } from '@/components/online-status-bar/online-status-bar.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { type FilterTab, FilterTabsComponent } from '@/components/toolbar-tabs/filter-tabs.component';
import { GlobalsService } from '@/core/analytics/globals.service';
import { recordingsMenu } from '@/features/diary/diary-menus';
import { NavigationService } from '@/navigation/navigation.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { Page } from '@/navigation/pages/page';
import { TabsService } from '@/navigation/tabs.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

/** The diary: what a farmer sees first. */
@Component({
  selector: 'page-vantelle-landing',
  imports: [
    FarmSelectorComponent,
    FilterTabsComponent,
    IonContent,
    MenuComponent,
    OnlineStatusBarComponent,
    PageHeaderComponent,
  ],
  template: `
    <page-header navigationMode="menu">VANTELLE</page-header>
    <app-farm-selector />
    <app-filter-tabs [tabs]="tabs" [selected]="currentTab()" (tabSelected)="changeTab($event)" />
    <ion-content>
      <app-menu [entries]="recordingsMenu" [openEntry]="openMhc() ? 'Structures' : undefined" />
    </ion-content>
    <app-online-status-bar />
  `,
})
export class VantelleLandingPage extends Page {
  readonly openTab = input<string>('recordings');
  /**
   * Has two effects: the menu opens at its 'Structures' entry, and set-up tries to push the
   * summary page.
   */
  readonly openMhc = input(false);

  protected readonly tabs: FilterTab[] = [{ value: 'recordings', label: 'Recordings' }];
  /**
   * Follows the input but can be written to, which changeTab relies on.
   */
  protected readonly currentTab = linkedSignal(() => this.openTab());
  protected readonly recordingsMenu = recordingsMenu;

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly globalsService = inject(GlobalsService);
  private readonly navigationService = inject(NavigationService);
  private readonly navigationStack = inject(NavigationStack);
  private readonly tabsService = inject(TabsService);

  protected override onInit() {
    // The signal already holds this tab. The call is made for its side effect, as the first view
    // would otherwise go unreported.
    this.changeTab(this.openTab());
    // Without the check, a push could name a page that isn't there. In that case the user stays
    // here, with the menu entry still opened.
    if (this.openMhc() && this.navigationService.pageExists('MhcFarmSummaryPage')) {
      void this.navigationStack.push('MhcFarmSummaryPage');
    }
  }

  /**
   * Tied to entering the page rather than to its set-up in onInit.
   */
  protected override pageDidEnter() {
    this.tabsService.cleanupAddFlow();
  }

  override shouldShowMenu() {
    return true;
  }

  /**
   * Reports on each call, even if the tab was already selected. A tab other than 'recordings' is
   * selected without a report.
   */
  protected changeTab(tab: string) {
    this.currentTab.set(tab);
    if (tab === 'recordings')
      this.gaService.trackView(this.globalsService.GA_VIEW_VANTELLE_LANDING_RECORDINGS);
  }
}
