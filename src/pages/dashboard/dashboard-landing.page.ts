/*
 * Shows how the farm stands in each pillar, and its milk with the next tanker. `currentTab` drives
 * the page: changing it clears the chosen month, works out the standing again and counts a view.
 * Framework and milk are loaded separately, so neither waits for the other.
 */
import { Component, computed, type ElementRef, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { FarmSelectorComponent } from '@/components/farm-selector/farm-selector.component';
import { OnlineStatusBarComponent } from '@/components/online-status-bar/online-status-bar.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { FilterTabsComponent } from '@/components/filter-tabs/filter-tabs.component';
import { type Day } from '@/core/dates/time';
import { MeasureRowComponent } from '@/features/dashboard/measure-row.component';
import { MpqDataService } from '@/features/dashboard/mpq-data.service';
import { PillarHelpComponent } from '@/features/dashboard/pillar-help.component';
import { pillars, standingIn } from '@/features/dashboard/pillars';
import { PlxService } from '@/features/dashboard/plx.service';
import { PlxPillarHeaderComponent } from '@/features/dashboard/plx-pillar-header.component';
import { SiblingAppLinkComponent } from '@/features/dashboard/sibling-app-link.component';
import { TankerEtaComponent } from '@/features/dashboard/tanker-eta.component';
import { TankerEtaService } from '@/features/dashboard/tanker-eta.service';
import { AnimalsPillarComponent } from '@/features/reports/animals-pillar.component';
import { EnvironmentPillarComponent } from '@/features/reports/environment-pillar.component';
import { Page } from '@/navigation/pages/page';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { live } from '@/server/farm-data/live';

/**
 * The order has to be that of the tab buttons, since `changeTab` finds a button by its index here.
 * Each value but `milk` is also a key of `pillars`.
 */
const tabs = [
  { value: 'milk', label: 'Milk', screenName: 'PLXMilkPillar' },
  { value: 'animals', label: 'Animals', screenName: 'PLXAnimalsPillar' },
  { value: 'environment', label: 'Environment', screenName: 'PLXEnvPillar' },
  { value: 'coop', label: 'Co-operative & prosperity', screenName: 'PLXProsperityPillar' },
  { value: 'people', label: 'People & Community', screenName: 'PLXPeoplePillar' },
] as const;
/**
 * A union of the literal values above, which `as const` keeps from widening to `string`.
 */
type PillarTab = (typeof tabs)[number]['value'];

/** The farm's status in the co-operative's framework, with a tab for each pillar. */
@Component({
  selector: 'page-dashboard-landing',
  imports: [
    AnimalsPillarComponent,
    EnvironmentPillarComponent,
    FarmSelectorComponent,
    FilterTabsComponent,
    IonContent,
    MeasureRowComponent,
    OnlineStatusBarComponent,
    PageHeaderComponent,
    PillarHelpComponent,
    PlxPillarHeaderComponent,
    SiblingAppLinkComponent,
    TankerEtaComponent,
  ],
  templateUrl: './dashboard-landing.page.html',
  styleUrl: './dashboard-landing.page.css',
})
export class DashboardLandingPage extends Page {
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly mpqDataService = inject(MpqDataService);
  private readonly plxService = inject(PlxService);
  private readonly tankerEtaService = inject(TankerEtaService);
  private readonly content = viewChild.required(IonContent);
  private readonly strip = viewChild.required<ElementRef<Element>>('strip');

  protected readonly tabs = tabs;
  protected readonly currentTab = signal<PillarTab>('milk');
  /** The month that a pillar's cards show. `undefined` for pillars without months. */
  protected readonly displayedMonth = linkedSignal<PillarTab, Day | undefined>({
    source: this.currentTab,
    // Runs again whenever the tab changes, so a month chosen in one pillar doesn't carry over to
    // the next.
    computation: () => undefined,
  });
  /**
   * The time is kept beside the data because `standing` needs both.
   */
  private readonly framework = live({ load: () => this.plxService.loadPlxDisplayInfo() }, (info, now) => ({
    info,
    now,
  }));
  protected readonly standing = computed(() => {
    const tab = this.currentTab();
    const framework = this.framework();
    // Milk is sorted out before the lookup in `pillars`, and gets no standing. The same goes for
    // the other tabs until the framework has loaded.
    if (tab === 'milk' || !framework) return undefined;
    const { info, now } = framework;
    // Without a chosen month, the present time decides which month is judged.
    return standingIn(this.displayedMonth() ?? now.time, pillars[tab], info, now);
  });
  protected readonly milk = live({
    load: async () => {
      const milk = await this.mpqDataService.loadKestrowDisplayInfo();
      // Asked for only after the milk has arrived. If either request fails, the whole load does,
      // and there is no milk without its tanker.
      const arrivals = await this.tankerEtaService.loadNextTankerEtaMap();
      // Without a farm id there is nothing to look up, and `nextTanker` takes on the empty id
      // itself, so test it for truth before use.
      return { ...milk, nextTanker: milk.farmId && arrivals.get(milk.farmId) };
    },
  });

  override shouldShowMenu() {
    return true;
  }

  protected override pageDidEnter() {
    this.countView();
  }

  protected changeTab(tab: string) {
    // The tab arrives as a plain string. The cast holds only as long as the strip sends values
    // from `tabs`.
    this.currentTab.set(tab as PillarTab);
    void this.content().scrollToTop();
    const index = tabs.findIndex(({ value }) => value === tab);
    // Found by position: `coop` has index 3 and so gets the fourth tab element. A value that isn't
    // in `tabs` would give -1 and no element, and the next line would throw.
    const chosen = this.strip().nativeElement.querySelectorAll('[role=tab]')[index];
    // Brings a half-hidden tab to the middle of the strip. `nearest` avoids vertical scrolling
    // when the strip is already in view.
    chosen.scrollIntoView({ behavior: 'smooth', block: 'nearest', inline: 'center' });
    this.countView();
  }

  /**
   * Reads `currentTab`, so `changeTab` has to set the tab before calling this. On `animals` it
   * reports `PLXAnimalsPillar`. Entering the page counts too, for whichever tab is open then.
   */
  private countView() {
    this.gaService.trackView(tabs.find(({ value }) => value === this.currentTab())!.screenName);
  }
}
