/*
 * Offers three ways to deal with an optional update: open the store, be reminded later, or close.
 * Each one tracks its own analytics event, so the choices can be told apart. The last two continue
 * with the startup navigation, while opening the store leaves this page in place for when the user
 * comes back.
 */
import { Component, inject } from '@angular/core';

import { readingGreen } from '@/components/theme-color';
import { WarningBoxComponent } from '@/components/warning-box/warning-box.component';
import { appConfig } from '@/core/configuration/app-config';
import { AppStoreService } from '@/core/device/app-store.service';
import { StatusBarService } from '@/core/device/status-bar.service';
import { NavigationService } from '@/navigation/navigation.service';
import { Page } from '@/navigation/pages/page';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { UpgradeAppService } from '@/server/settings/upgrade-app.service';

/** Recommends a newer version of the app. The user can go on without it. */
@Component({
  selector: 'page-recommended-upgrade-app',
  imports: [WarningBoxComponent],
  template: `
    <app-warning-box
      heading="Recommended Upgrade"
      text="An update is required to access the new features. Please follow the appropriate app upgrade process for your device."
    >
      <button class="button" (click)="openAppStore()">Open App Store</button>
      <button class="button outline" (click)="setReminder()">Remind Me Later</button>
      <button class="link" (click)="close()">Close</button>
    </app-warning-box>
  `,
})
export class RecommendedUpgradeAppPage extends Page {
  private readonly appStoreService = inject(AppStoreService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationService = inject(NavigationService);
  private readonly statusBarService = inject(StatusBarService);
  private readonly upgradeAppService = inject(UpgradeAppService);

  protected override pageDidEnter() {
    // Set on each entry, because other pages choose their own colours for the status bar.
    this.statusBarService.updateStatusBar(readingGreen, 'lightText');
  }

  protected openAppStore() {
    this.gaService.trackEvent('RecommendedUpgradeScreenOpenStore');
    // Both store links are handed over; this page doesn't look at the platform itself.
    this.appStoreService.openAppStore(appConfig.appAppStoreLink, appConfig.appGooglePlayLink);
  }

  protected async setReminder() {
    // Must finish before the navigation below, which starts without an argument and so has nothing
    // but the saved reminder to tell it of the choice. If saving fails, neither the event nor the
    // navigation follows.
    await this.upgradeAppService.setRemindMeLater();
    this.gaService.trackEvent('RecommendedUpgradeScreenUserSetReminder');
    await this.navigationService.navigateOnStartup();
  }

  protected async close() {
    this.gaService.trackEvent('RecommendedUpgradeScreenUserIgnored');
    // Nothing is stored on this path. The `true` is what sets this call apart from the one in
    // setReminder, so dropping it would lose the information that the user closed the page.
    await this.navigationService.navigateOnStartup(true);
  }
}
