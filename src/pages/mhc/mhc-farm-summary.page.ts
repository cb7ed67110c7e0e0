import { Component, computed, inject, viewChild } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { ListPageComponent } from '@/components/list-page/list-page.component';
import { MhcService } from '@/features/mhc/mhc.service';
import { isDriedOff } from '@/features/mhc/months';
import { ProgressBadgeComponent } from '@/features/mhc/progress-badge.component';
import { NavigationStack } from '@/navigation/navigation-stack';
import { Page } from '@/navigation/pages/page';
import { type MhcSeasonMonth } from '@/records/mhc-month-data';
import { live } from '@/server/farm-data/live';
import { PushNotificationService } from '@/server/push/push-notification.service';

/** The farm's hygiene checks of the last 18 months. */
@Component({
  selector: 'page-mhc-farm-summary',
  imports: [IconComponent, ListPageComponent, ProgressBadgeComponent],
  templateUrl: './mhc-farm-summary.page.html',
  styles: `
    .form {
      padding-bottom: 0;
    }
    .button {
      border-radius: var(--radius-round);
    }
    .unsent {
      --icon: var(--icon-small);
      display: inline-block;
      margin-left: var(--gap-2);
      vertical-align: -4px;
      color: var(--danger-ink);
    }
  `,
})
export class MhcFarmSummaryPage extends Page {
  private readonly mhcService = inject(MhcService);
  private readonly navigationStack = inject(NavigationStack);
  private readonly page = viewChild.required(ListPageComponent);

  protected readonly seasonMonths = live({
    load: () => this.mhcService.loadSeasonMonths(),
    lists: ['mhcFarmData'],
  });
  protected readonly latest = computed(() =>
    this.seasonMonths()?.find(({ displayState }, ago) => !ago && displayState === 'display'),
  );
  protected readonly isDriedOff = isDriedOff;

  constructor() {
    super();
    inject(PushNotificationService).clearAllNotifications();
  }

  override overrideBackButton() {
    return this.page().overrideBackButton();
  }

  protected open(currentMonth: MhcSeasonMonth) {
    void this.navigationStack.push('MhcMonthSummaryPage', { currentMonth });
  }
}
