/*
 * Opens the file that belongs to a line of a feed docket. `view` goes straight to a stored file;
 * otherwise `mayDownload` first checks the connection and, without Wi-Fi, asks the user. A refusal
 * or a missing connection ends the attempt before anything is downloaded, and errors thrown on the
 * way are shown as an alert.
 */
import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { type FeedDocketItem } from '@/records/feed-docket';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { FileDownloadService } from '@/server/documents/file-download.service';
import { NetworkService } from '@/server/network/network.service';

/** Shows the declarations of delivered feed. Downloads one first if it isn't stored yet. */
@Injectable({ providedIn: 'root' })
export class FeedDeclarationsService {
  private readonly alertService = inject(AlertService);
  private readonly fileDownloadService = inject(FileDownloadService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly networkService = inject(NetworkService);
  private readonly spinnerService = inject(SpinnerService);

  async view({ fileID, fileName }: FeedDocketItem): Promise<void> {
    if (!fileID || !fileName) return this.alertService.info(appConfig.messages.noDocumentAvailableToView);
    try {
      // Checked before the network, so that a stored file can be viewed offline.
      if (!(await this.fileDownloadService.isFileDownloaded(fileID, fileName))) {
        if (!(await this.mayDownload())) return;
        await this.spinnerService.showSpinner(appConfig.messages.downloading);
        await this.fileDownloadService.downloadFile(fileID, fileName);
        await this.spinnerService.dismissSpinner();
      }
      // Counted once the file is there but before it opens, so declined or failed downloads don't
      // count as views.
      this.gaService.trackEvent('FeedDocumentsViewDeclarationPdf');
      await this.fileDownloadService.viewFile(fileID, fileName);
    } catch (failure) {
      await this.alertService.alert(failure);
    }
  }

  private async mayDownload(): Promise<boolean> {
    if (await this.networkService.isOfflineNow()) {
      await this.alertService.infoOffline();
      return false;
    }
    const isOnWifi = await this.networkService.loadWifiOnline();
    // On Wi-Fi the question is skipped. Any falsy answer counts as a refusal.
    const may = isOnWifi || !!(await this.alertService.confirm(mobileData, true));
    // An agreed download over mobile data is counted with the ending 'Mobile', a refused one with
    // 'Decline'. Being offline returns earlier and isn't counted here.
    const how = isOnWifi ? 'WIFI' : may ? 'Mobile' : 'Decline';
    this.gaService.trackEvent(`DownloadFeedDocketPdfManually${how}`);
    return may;
  }
}

/**
 * May stand below the class, since it isn't read until `mayDownload` runs.
 */
const mobileData = {
  modalTitle: 'DOWNLOAD',
  modalMessage:
    'You are not on Wi-Fi.  Do you want to download this feed specification using mobile data? Charges may apply over mobile networks.',
  confirmText: 'Download',
  cancelText: 'No, I will download later',
};
