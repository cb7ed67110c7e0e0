/*
 * Blocks the app behind a single button that leads to the store. Unlike the page for a recommended
 * upgrade it injects no NavigationService and offers no close or reminder, so no method here leads
 * on into the app. Keep it that way when adding buttons.
 */
import { Component, inject } from '@angular/core';

import { readingGreen } from '@/components/theme-color';
import { WarningBoxComponent } from '@/components/warning-box/warning-box.component';
import { appConfig } from '@/core/configuration/app-config';
import { AppStoreService } from '@/core/device/app-store.service';
import { StatusBarService } from '@/core/device/status-bar.service';
import { Page } from '@/navigation/pages/page';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

/** Shown when the record server no longer supports this version of the app. The user can't go on. */
@Component({
  selector: 'page-upgrade-app',
  imports: [WarningBoxComponent],
  template: `
    <app-warning-box
      heading="Essential App Upgrade Required"
      text="Your device has an old version installed. An app update is required for this device to access Vantelle new features."
    >
      <button class="button" (click)="openAppStore()">Upgrade Vantelle</button>
    </app-warning-box>
  `,
})
export class UpgradeAppPage extends Page {
  private readonly appStoreService = inject(AppStoreService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly statusBarService = inject(StatusBarService);

  protected override pageDidEnter() {
    this.statusBarService.updateStatusBar(readingGreen, 'lightText');
  }

  /**
   * Tracks under an event name of its own, which keeps forced upgrades apart from recommended
   * ones. The page stays open behind the store, so the button can be used again if the user
   * returns without the update.
   */
  protected openAppStore() {
    this.gaService.trackEvent('UpgradeScreenOpenStore');
    this.appStoreService.openAppStore(appConfig.appAppStoreLink, appConfig.appGooglePlayLink);
  }
}
