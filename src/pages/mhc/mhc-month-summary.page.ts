import { Component, computed, effect, inject, input, linkedSignal, signal, viewChild } from '@angular/core';

import { FoldingSectionComponent } from '@/components/folding-section/folding-section.component';
import { IconComponent } from '@/components/icon/icon.component';
import { ListPageComponent } from '@/components/list-page/list-page.component';
import { Mutex } from '@/core/async/mutex';
import { MhcService } from '@/features/mhc/mhc.service';
import { groupsOf, isDriedOff } from '@/features/mhc/months';
import { ProgressBadgeComponent } from '@/features/mhc/progress-badge.component';
import { SaveRunner } from '@/actions/save-runner';
import { NavigationStack } from '@/navigation/navigation-stack';
import { Page } from '@/navigation/pages/page';
import { type MhcSeasonMonth } from '@/records/mhc-month-data';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { live } from '@/server/farm-data/live';
import { PushNotificationService } from '@/server/push/push-notification.service';

/** A month's hygiene checks in groups. After a change of farm, it shows the same month of that farm. */
@Component({
  selector: 'page-mhc-month-summary',
  imports: [FoldingSectionComponent, IconComponent, ListPageComponent, ProgressBadgeComponent],
  templateUrl: './mhc-month-summary.page.html',
  styleUrl: './mhc-month-summary.page.css',
})
export class MhcMonthSummaryPage extends Page {
  readonly currentMonth = input.required<MhcSeasonMonth>();

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly mhcService = inject(MhcService);
  private readonly navigationStack = inject(NavigationStack);
  private readonly saveRunner = inject(SaveRunner);
  private readonly mutex = new Mutex();
  private readonly page = viewChild.required(ListPageComponent);

  private readonly loaded = live({
    load: async () => ({
      config: await this.mhcService.loadChecksConfig(),
      months: await this.mhcService.loadSeasonMonths(),
    }),
    lists: ['mhcFarmData'],
  });
  protected readonly month = computed(() =>
    this.loaded()?.months.find(({ timestamp }) => timestamp === this.currentMonth().timestamp),
  );
  protected readonly groups = computed(() => {
    const [loaded, month] = [this.loaded(), this.month()];
    return loaded && month && groupsOf(loaded.config, month.monthData);
  });
  protected readonly openGroup = signal<string | undefined>(undefined);
  /** Changes with the tap, before the month is stored. */
  protected readonly isDriedOff = linkedSignal(() => {
    const month = this.month();
    return !!month && isDriedOff(month.monthData);
  });

  constructor() {
    super();
    inject(PushNotificationService).clearAllNotifications();
    effect(() => {
      if (this.month()?.displayState === 'locked') void this.leave();
    });
  }

  protected async selectCheck(checkIndex: number) {
    await this.navigationStack.push('MhcChecksPage', { checkIndex, currentMonth: this.month()! });
    this.openGroup.set(undefined);
    this.page().scrollToTop();
  }

  protected toogleDriedOff() {
    const { monthData } = this.month()!;
    const isDriedOff = !this.isDriedOff();
    this.isDriedOff.set(isDriedOff);
    this.gaService.trackEvent(isDriedOff ? 'MHCToggleDryOffOn' : 'MHCToggleDryOffOff');
    const save = () => this.mhcService.saveDriedOff(monthData, isDriedOff);
    void this.mutex.run(() => this.saveRunner.behindSpinner(save));
  }
}
