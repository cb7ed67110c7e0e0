/*
 * Keeps documents on the phone and an index in storage that maps each file name to the server's
 * id. A sync asks the requestors what they want, deletes the rest, and on Wi-Fi downloads what is
 * missing, one document after another. A download that the user waits for first stops a running
 * sync, then goes through the same private `download`. That method holds a mutex from reading the
 * index to writing it, so each transfer sees the result of the one before. `initialize` has to be
 * called for syncs to follow feed refreshes and to stop when the app is paused.
 */
import { inject, Injectable, Injector } from '@angular/core';

import { Mutex } from '@/core/async/mutex';
import { appConfig } from '@/core/configuration/app-config';
import { FileOpenerService } from '@/core/device/file-opener.service';
import { ErrorService } from '@/core/errors/error.service';
import { EventService } from '@/core/events/event.service';
import { onPause, onResume } from '@/platform/app-lifecycle';
import { deleteDocument, downloadDocument } from '@/platform/documents';
import { PlatformService } from '@/platform/platform.service';
import { FarmService } from '@/server/farm-data/farm.service';
import { NetworkService } from '@/server/network/network.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { ApiService } from '@/server/transport/api.service';
import { ConfigService } from '@/server/transport/config.service';

import { type DownloadableFileSpec, downloadRequestors } from './download-requestors';

/** The server's id of each document, by its file name on this phone; `true` if an earlier version of the app stored it. */
type FileIndex = Record<string, string | true>;

/** Downloads documents, so that the user can read them without a connection. */
@Injectable({ providedIn: 'root' })
export class FileDownloadService {
  private readonly injector = inject(Injector);
  private readonly eventService = inject(EventService);
  private readonly errorService = inject(ErrorService);
  private readonly farmService = inject(FarmService);
  private readonly fileOpenerService = inject(FileOpenerService);
  private readonly platformService = inject(PlatformService);
  private readonly networkService = inject(NetworkService);
  private readonly userSessionService = inject(UserSessionService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly apiService = inject(ApiService);
  private readonly configService = inject(ConfigService);
  private readonly indexKey = 'localDownloadedFiles';
  /**
   * Read only while nothing is stored under `indexKey`, and never written.
   */
  private readonly earlierIndexKey = 'redPagesLocalFiles';
  private readonly transfers = new Mutex();
  private appInBackground = false;
  private runningSync: Promise<void> | null = null;
  /**
   * Looked at between documents. It is cleared when the sync ends; left set, it would stop the
   * next sync before its first download.
   */
  private cancelSyncInProgress = false;

  initialize(): void {
    onPause(() => {
      // Set before cancelling, so that no new sync can start while the old one winds down.
      // Resuming only clears it; the next refresh of the feed starts a sync.
      this.appInBackground = true;
      void this.cancelBackgroundSync();
    });
    onResume(() => (this.appInBackground = false));
    this.eventService.subscribe('feed:refreshed', () => void this.initiateBackgroundSync());
  }

  async isFileDownloaded(fileId: string, fileName: string): Promise<boolean> {
    return !!nameOnDevice(await this.loadIndex(), { fileId, fileName });
  }

  /** Completes when the phone shows the document. Fails with a message for the user. */
  async viewFile(fileId: string, fileName: string): Promise<void> {
    const name = nameOnDevice(await this.loadIndex(), { fileId, fileName });
    if (!name) return this.errorService.rejectWithNoDocumentAvailableToView();
    await this.fileOpenerService.openPDFFileInViewer(name);
  }

  /** Fails with a message for the user. */
  async downloadFile(fileId: string, fileName: string): Promise<void> {
    if (this.platformService.isBrowser()) {
      return this.errorService.rejectWithUserVisibleMessage('Download feature not available in the browser');
    }
    if (!fileId || !fileName) return this.errorService.rejectWithNoDocumentAvailableToView();
    // Waits for the document in transfer at most, not for the rest of the sync. What the sync
    // leaves out is still missing from the index, so a later sync picks it up.
    await this.cancelBackgroundSync();
    await this.download({ fileId, fileName });
  }

  /** Deletes documents that aren't needed any more and, on Wi-Fi, downloads missing ones. */
  async initiateBackgroundSync(): Promise<void> {
    // A call during a sync returns at once and isn't queued. Nothing is awaited between this check
    // and the assignment below, so two syncs can't run side by side.
    if (this.platformService.isBrowser() || this.appInBackground || this.runningSync) return;
    // Failures end in the log, so whoever awaits `runningSync`, such as `cancelBackgroundSync`,
    // never gets an error from it.
    this.runningSync = this.syncFiles()
      .catch((failure) => console.error('FileDownloadService.syncFiles:', failure))
      .finally(() => {
        this.runningSync = null;
        this.cancelSyncInProgress = false;
      });
    await this.runningSync;
  }

  /** Completes when the current download has ended. */
  async cancelBackgroundSync(): Promise<void> {
    if (!this.runningSync) return;
    this.cancelSyncInProgress = true;
    await this.runningSync;
  }

  private async syncFiles() {
    const wanted = await this.loadWantedFiles();
    // The server sometimes lists no farms for a moment: then all documents would be deleted.
    if ((await this.farmService.loadFarmSummaries())?.length) await this.deleteAllBut(wanted);
    if (!(await this.networkService.loadWifiOnline())) {
      console.log('FileDownloadService.syncFiles: not on wifi.  Returning');
      return;
    }
    for (const file of wanted) {
      if (this.cancelSyncInProgress) return;
      // One failed document doesn't keep the others from being tried.
      await this.download(file).catch((failure) => console.warn(`${file.fileName} stays missing:`, failure));
    }
  }

  private async loadWantedFiles(): Promise<DownloadableFileSpec[]> {
    // Injected late, since they inject this service themselves.
    const requestors = this.injector.get(downloadRequestors);
    // If one requestor fails, the whole sync fails here, before anything is deleted. Otherwise
    // that requestor's documents would seem unwanted.
    const files = (await Promise.all(requestors.map((requestor) => requestor.loadWantedFiles()))).flat();
    // One entry for each id, so a document wanted by two requestors is handled once.
    return [...new Map(files.map((file) => [file.fileId, file])).values()];
  }

  private async deleteAllBut(wanted: DownloadableFileSpec[]) {
    const index = await this.loadIndex();
    // Holds names on the phone, which may differ from `fileName`. Documents not yet downloaded add
    // `undefined`, which matches no key. A document that the user fetched through `downloadFile`
    // also goes unless a requestor returns it.
    const kept = new Set(wanted.map((file) => nameOnDevice(index, file)));
    for (const name of Object.keys(index)) {
      if (kept.has(name)) continue;
      try {
        // The file goes before its entry: if deleting fails, the entry remains and the next sync
        // tries again.
        await deleteDocument(name);
        await this.changeIndex((latest) => delete latest[name]);
      } catch (failure) {
        console.error(`${name} could not be deleted:`, failure);
      }
    }
  }

  private download({ fileId, fileName }: DownloadableFileSpec): Promise<void> {
    return this.transfers.run(async () => {
      // Read inside the mutex, so that a second request for the same id finds the first one's
      // entry and ends here, and `freeName` knows the names just taken. An entry of `true` equals
      // no id, so such a document is downloaded again.
      const index = await this.loadIndex();
      if (Object.values(index).includes(fileId)) return;
      const session = await this.userSessionService.loadSession();
      if (!session) {
        console.warn('FileDownloadService.download: user not logged in');
        return;
      }
      // The endpoint on the next line is read only once the configuration is there.
      await this.configService.whenLoaded();
      const url = `${this.apiService.getApiEndpoint()}/v2/salesforce/getPdf?fileID=${encodeURIComponent(fileId)}`;
      const headers = { Accept: 'application/pdf', token: session.token };
      const name = freeName(index, fileName);
      try {
        await downloadDocument(url, headers, name, appConfig.requestTimeouts.downloadFile);
      } catch (failure) {
        console.warn(`FileDownloadService.download of ${fileName}:`, failure);
        return this.errorService.rejectWithDownloadFailed();
      }
      // Written only after the file has arrived, so a failed download leaves no entry. The event
      // comes last, so that listeners who ask the index find the document.
      await this.changeIndex((latest) => (latest[name] = fileId));
      this.eventService.publish('redPagesPdfStatus:updated');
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
      // The first change carries the entries of the earlier key over to the new one. `change` gets
      // the index as stored now, not the copy that the caller read before its transfer or
      // deletion.
      const index = values.get<FileIndex>(this.indexKey) ?? values.get<FileIndex>(this.earlierIndexKey) ?? {};
      change(index);
      values.set(this.indexKey, index);
    });
  }
}

/** Documents of earlier versions of the app are found by their name, until they are downloaded again. */
function nameOnDevice(index: FileIndex, { fileId, fileName }: DownloadableFileSpec): string | undefined {
  // The id decides. With "declaration.pdf" stored for "oats" and "declaration 2.pdf" for "barley",
  // asking for "barley" as "declaration.pdf" gives "declaration 2.pdf".
  const name = Object.keys(index).find((name) => index[name] === fileId);
  // Only `true` lets the name count; an id under that name belongs to another document.
  return name ?? (index[fileName] === true ? fileName : undefined);
}

/** Adds a number if the name is taken: several feed makers may have a "declaration.pdf". */
function freeName(index: FileIndex, fileName: string): string {
  let name = fileName;
  // An entry of `true` under the wanted name itself doesn't count as taken: the new download
  // replaces that file. Numbered names are passed over whatever their entry holds.
  for (let count = 2; name in index && !(index[name] === true && name === fileName); count++) {
    // The number goes before the last extension, or at the end if there is none: "a.b.pdf" becomes
    // "a.b 2.pdf", and "notes" becomes "notes 2". Each try starts from `fileName`, so numbers
    // don't pile up.
    name = fileName.replace(/(\.[^.]*)?$/, ` ${count}$1`);
  }
  return name;
}
