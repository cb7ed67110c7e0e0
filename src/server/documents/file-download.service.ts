import { inject, Injectable, Injector } from '@angular/core';

import { Turns } from '@/core/async/turns';
import { appConfig } from '@/core/configuration/app-config';
import { ErrorService } from '@/core/errors/error.service';
import { EventService } from '@/core/events/event.service';
import { onPause, onResume } from '@/platform/app-lifecycle';
import { deleteDocument, downloadDocument } from '@/platform/documents';
import { PlatformService } from '@/platform/platform.service';
import { KeyService } from '@/records/key.service';
import { NetworkService } from '@/server/network/network.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { ApiService } from '@/server/transport/api.service';
import { ConfigService } from '@/server/transport/config.service';

import { type DownloadableFileSpec, downloadRequestors } from './download-requestors';

/** The names of the documents on the device. */
type FileIndex = Record<string, true>;

/** Keeps the documents on the device that the user will want to read without a connection. */
@Injectable({ providedIn: 'root' })
export class FileDownloadService {
  private readonly injector = inject(Injector);
  private readonly eventService = inject(EventService);
  private readonly errorService = inject(ErrorService);
  private readonly platformService = inject(PlatformService);
  private readonly networkService = inject(NetworkService);
  private readonly userSessionService = inject(UserSessionService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly apiService = inject(ApiService);
  private readonly configService = inject(ConfigService);
  private readonly indexKey = inject(KeyService).getLocalDownloadedFilesKey();
  private readonly earlierIndexKey = inject(KeyService).getRedPagesLocalFilesKey();
  private readonly transfers = new Turns();
  private appInBackground = false;
  private runningSync: Promise<void> | null = null;
  private cancelSyncInProgress = false;

  initialize(): void {
    onPause(() => {
      this.appInBackground = true;
      void this.cancelBackgroundSync();
    });
    onResume(() => (this.appInBackground = false));
    this.eventService.subscribeToFeedRefreshed(
      'FileDownloadService',
      () => void this.initiateBackgroundSync(),
    );
  }

  async isFileDownloaded(fileName: string): Promise<boolean> {
    return fileName in (await this.loadIndex());
  }

  /** For a user who waits: fails with what they can be told. */
  async downloadFile(fileId: string, fileName: string): Promise<void> {
    if (this.platformService.isBrowser()) {
      return this.errorService.rejectWithUserVisibleMessage('Download feature not available in the browser');
    }
    if (!fileId || !fileName) return this.errorService.rejectWithNoDocumentAvailableToView();
    await this.cancelBackgroundSync();
    await this.download({ fileId, fileName });
  }

  /** Deletes what nobody wants any more, and on Wi-Fi fetches what is missing. */
  async initiateBackgroundSync(): Promise<void> {
    if (this.platformService.isBrowser() || this.appInBackground || this.runningSync) return;
    this.runningSync = this.syncFiles()
      .catch((failure) => console.error('FileDownloadService.syncFiles:', failure))
      .finally(() => {
        this.runningSync = null;
        this.cancelSyncInProgress = false;
      });
    await this.runningSync;
  }

  /** Completes when the document that is on its way has arrived or failed. */
  async cancelBackgroundSync(): Promise<void> {
    if (!this.runningSync) return;
    this.cancelSyncInProgress = true;
    await this.runningSync;
  }

  private async syncFiles() {
    const wanted = await this.loadWantedFiles();
    await this.deleteAllBut(wanted.map(({ fileName }) => fileName));
    if (!(await this.networkService.loadWifiOnline())) {
      console.log('FileDownloadService.syncFiles: not on wifi.  Returning');
      return;
    }
    for (const file of wanted) {
      if (this.cancelSyncInProgress) return;
      await this.download(file).catch((failure) => console.warn(`${file.fileName} stays missing:`, failure));
    }
  }

  private async loadWantedFiles(): Promise<DownloadableFileSpec[]> {
    // Asked for only now: they need this service themselves.
    const requestors = this.injector.get(downloadRequestors);
    return (await Promise.all(requestors.map((requestor) => requestor.loadWantedFiles()))).flat();
  }

  private async deleteAllBut(wanted: string[]) {
    for (const fileName of Object.keys(await this.loadIndex())) {
      if (wanted.includes(fileName)) continue;
      try {
        await deleteDocument(fileName);
        await this.changeIndex((index) => delete index[fileName]);
      } catch (failure) {
        console.error(`${fileName} could not be deleted:`, failure);
      }
    }
  }

  private download({ fileId, fileName }: DownloadableFileSpec): Promise<void> {
    return this.transfers.take(async () => {
      if (await this.isFileDownloaded(fileName)) return;
      const session = await this.userSessionService.loadSession();
      if (!session) {
        console.warn('FileDownloadService.download: user not logged in');
        return;
      }
      await this.configService.whenLoaded();
      const url = `${this.apiService.getApiEndpoint()}/v2/salesforce/getPdf?fileID=${encodeURIComponent(fileId)}`;
      const headers = { Accept: 'application/pdf', token: session.token };
      try {
        await downloadDocument(url, headers, fileName, appConfig.requestTimeouts.downloadFile);
      } catch (failure) {
        console.warn(`FileDownloadService.download of ${fileName}:`, failure);
        return this.errorService.rejectWithDownloadFailed();
      }
      await this.changeIndex((index) => (index[fileName] = true));
    });
  }

  private async loadIndex(): Promise<FileIndex> {
    return (
      (await this.sessionStorageService.loadValue<FileIndex>(this.indexKey)) ??
      (await this.sessionStorageService.loadValue<FileIndex>(this.earlierIndexKey, {}))
    );
  }

  private changeIndex(change: (index: FileIndex) => void): Promise<void> {
    const keys = [this.indexKey, this.earlierIndexKey];
    return this.sessionStorageService.changeValues(keys, (values) => {
      const index = values.get<FileIndex>(this.indexKey) ?? values.get<FileIndex>(this.earlierIndexKey) ?? {};
      change(index);
      values.set(this.indexKey, index);
    });
  }
}
