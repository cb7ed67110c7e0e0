/*
 * Offers a menu of settings pages and opens the chosen one only while the device is online. Each
 * entry goes through the same check, which either pushes the page or shows the offline notice and
 * stays here. The view is reported to analytics when the page has been entered.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { CurrentFarmComponent } from '@/components/current-farm/current-farm.component';
import { MenuComponent, type MenuEntry } from '@/components/menu/menu.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { NavigationService } from '@/navigation/navigation.service';
import { type PlainPage } from '@/navigation/page-names';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { NetworkService } from '@/server/network/network.service';

@Component({
  selector: 'page-settings-landing',
  imports: [CurrentFarmComponent, IonContent, MenuComponent, PageHeaderComponent],
  template: `
    <page-header navigationMode="back">SETTINGS</page-header>
    <ion-content>
      <app-current-farm follows />
      <app-menu [entries]="entries" />
    </ion-content>
  `,
  styles: `
    app-current-farm {
      padding: var(--gap-4);
    }
  `,
})
export class SettingsLandingPage extends HiddenTabsBasePage {
  private readonly alertService = inject(AlertService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationService = inject(NavigationService);
  private readonly networkService = inject(NetworkService);

  /**
   * Arrow functions keep `this` when the menu calls them. A new entry for settings on the server
   * should use the same method, or it would open without a connection.
   */
  protected readonly entries: readonly MenuEntry[] = [
    { text: 'Notification Settings', choose: () => this.openPageIfNotOffline('NotificationSettingsPage') },
    { text: 'Import Settings', choose: () => this.openPageIfNotOffline('ImportSettingsPage') },
  ];

  /**
   * Tied to entering the page rather than to its creation.
   */
  protected override pageDidEnter() {
    this.gaService.trackView('SettingsScreen');
  }

  /** These settings are stored on the server. */
  private async openPageIfNotOffline(page: PlainPage) {
    // Asked anew at each tap, so a connection that has come back is noticed. The pages behind the
    // entries check again when saving, because the connection may be lost in between.
    if (await this.networkService.isOfflineNow()) await this.alertService.infoOffline();
    else await this.navigationService.push(page);
  }
}
