/*
 * Finds farms' documents in stored data that maps a farm's id to its document, and has them
 * downloaded, opened or listed for download. The status, download and viewer methods look up the
 * current farm through loadDocument, while loadWantedFiles goes through the farm summaries. The
 * viewer and the list insist on a document of the current season. Nothing is cached here, so each
 * call reads storage anew.
 */
import { inject, Injectable } from '@angular/core';

import { DateService } from '@/core/dates/date.service';
import { ErrorService } from '@/core/errors/error.service';
import { feedKeys } from '@/records/feed-keys';
import { FarmService } from '@/server/farm-data/farm.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { type DownloadableFileSpec, type DownloadRequestor } from '@/server/documents/download-requestors';
import { FileDownloadService } from '@/server/documents/file-download.service';

export interface RedPagesDocument {
  fileID: string;
  fileName: string;
  /** The calendar year in which the document's dairy season starts. */
  seasonStartYear: number;
}

export interface RedPagesInfo {
  /**
   * Keyed by farm id. A farm without a document has no entry, so a lookup can give undefined
   * despite the type.
   */
  documents?: Record<string, RedPagesDocument>;
}

export interface RedPagesPdfStatus {
  /** True if the current farm has a document for this season. */
  isPdfSubmitted: boolean;
  /**
   * Independent of the season: with a file from an earlier season on the device, this can be true
   * while isPdfSubmitted is false.
   */
  isPdfDownloaded: boolean;
}

/** Each farm's document about food safety. */
@Injectable({ providedIn: 'root' })
export class RedPagesService implements DownloadRequestor {
  private readonly fileDownloadService = inject(FileDownloadService);
  private readonly farmService = inject(FarmService);
  private readonly dateService = inject(DateService);
  private readonly errorService = inject(ErrorService);
  private readonly sessionStorageService = inject(SessionStorageService);

  loadRedPagesInfo(): Promise<RedPagesInfo | null> {
    return this.sessionStorageService.loadValue<RedPagesInfo>(feedKeys.TORV_RED_PAGES_PDF);
  }

  async loadPdfStatus(): Promise<RedPagesPdfStatus> {
    const document = await this.loadDocument();
    if (!document) return { isPdfSubmitted: false, isPdfDownloaded: false };
    return {
      isPdfSubmitted: this.isOfThisSeason(document),
      isPdfDownloaded: await this.fileDownloadService.isFileDownloaded(document.fileID, document.fileName),
    };
  }

  /** Also downloads a document of an earlier season. */
  async downloadPdfForCurrentFarm(): Promise<void> {
    const document = await this.loadDocument();
    // A farm without a document is no error here: the promise resolves, and only the warning tells
    // that nothing was downloaded.
    if (!document?.fileID) {
      console.warn('RedPagesService.downloadPdfForCurrentFarm: the farm has no document');
      return;
    }
    await this.fileDownloadService.downloadFile(document.fileID, document.fileName);
  }

  async openPdfInViewer(): Promise<void> {
    const document = await this.loadDocument();
    // A document of an earlier season is refused like a missing one, even if its file is on the
    // device.
    if (!document || !this.isOfThisSeason(document)) {
      return this.errorService.rejectWithNoDocumentAvailableToView();
    }
    await this.fileDownloadService.viewFile(document.fileID, document.fileName);
  }

  async loadWantedFiles(): Promise<DownloadableFileSpec[]> {
    const { documents = {} } = (await this.loadRedPagesInfo()) ?? {};
    const farms = (await this.farmService.loadFarmSummaries()) ?? [];
    // Starts from the farms rather than from the documents, so a document whose farm isn't among
    // the summaries isn't wanted. Farms without a document give undefined, which the filter has to
    // remove before the last step destructures it.
    return farms
      .map(({ id }) => documents[id])
      .filter((document) => document && this.isOfThisSeason(document))
      .map(({ fileID, fileName }) => ({ fileId: fileID, fileName }));
  }

  private async loadDocument(): Promise<RedPagesDocument | undefined> {
    const farm = await this.farmService.loadCurrentFarmSummary();
    const info = await this.loadRedPagesInfo();
    // Undefined if there is no current farm, nothing is stored, or the farm has no entry.
    return farm && info?.documents?.[farm.id];
  }

  private isOfThisSeason({ seasonStartYear }: RedPagesDocument): boolean {
    return seasonStartYear === this.dateService.getSeasonStartYear();
  }
}
