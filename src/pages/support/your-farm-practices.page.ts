import { Component, computed, effect, inject, signal } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { ListPageComponent } from '@/components/list-page/list-page.component';
import { appConfig } from '@/core/configuration/app-config';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { Page } from '@/navigation/pages/page';
import { CommunityService } from '@/navigation/portal/community.service';
import { WebSettingsService } from '@/navigation/portal/web-settings.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { RedPagesService } from '@/features/support/red-pages.service';
import { live } from '@/server/farm-data/live';
import { NetworkService } from '@/server/network/network.service';

import { documentState } from './document-state';

/** The farm's food-safety document: whether it was submitted for this season, and links to read and edit it. */
@Component({
  selector: 'page-your-farm-practices',
  imports: [IconComponent, ListPageComponent],
  templateUrl: './your-farm-practices.page.html',
  styleUrl: './your-farm-practices.page.css',
})
export class YourFarmPracticesPage extends Page {
  private readonly alertService = inject(AlertService);
  private readonly communityService = inject(CommunityService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly networkService = inject(NetworkService);
  private readonly redPagesService = inject(RedPagesService);
  private readonly spinnerService = inject(SpinnerService);

  protected readonly portal = `${new URL(inject(WebSettingsService).getBaseUrlQuenlowBusiness()).host}/vantelle`;
  protected readonly isWifiOnline = live({
    load: () => this.networkService.loadWifiOnline(),
    topics: ['network:connected', 'network:disconnected'],
  });
  protected readonly state = live(
    { load: () => this.redPagesService.loadPdfStatus(), topics: ['redPagesPdfStatus:updated'] },
    documentState,
  );
  protected readonly isDownloading = signal(false);
  protected readonly warnsOfCharges = computed(
    () => this.state()?.action === 'download' && this.isWifiOnline() === false,
  );

  constructor() {
    super();
    effect(() => {
      const state = this.state();
      if (state) this.gaService.trackView(state.view);
    });
  }

  protected act(action: ReturnType<typeof documentState>['action']) {
    if (action === 'complete') return this.openOnline();
    return action === 'view' ? this.viewDocument() : this.download();
  }

  protected openOnline() {
    return this.communityService.openUrlAndLogin(
      () => this.communityService.getPracticesAndProceduresUrl(),
      'MenuEventLinkRedPagesFarmPractices',
    );
  }

  private async viewDocument() {
    this.gaService.trackEvent('FarmPracticesScreenViewRedPages');
    await this.redPagesService.openPdfInViewer().catch((failure) => this.alertService.alert(failure));
  }

  private async download() {
    if (await this.networkService.isOfflineNow()) return this.alertService.infoOffline();
    this.isDownloading.set(true);
    await this.spinnerService.showSpinner(appConfig.messages.downloading);
    const way = this.isWifiOnline() ? 'WIFI' : 'Mobile';
    this.gaService.trackEvent(`DownloadRedPagesManually${way}`);
    try {
      await this.redPagesService.downloadPdfForCurrentFarm();
      await this.spinnerService.dismissSpinner();
    } catch (failure) {
      await this.alertService.alert(failure);
    } finally {
      this.isDownloading.set(false);
    }
  }
}
