/*
 * Collects the files that the feed dockets of the user's farms ask for, farm by farm, and leaves
 * the downloading to whoever calls it as a DownloadRequestor.
 */
import { inject, Injectable } from '@angular/core';

import { isBareFileName } from '@/platform/files';
import { type DownloadableFileSpec, type DownloadRequestor } from '@/server/documents/download-requestors';
import { FarmService } from '@/server/farm-data/farm.service';

/** Downloads the declarations of delivered feed, so that they can be shown without a connection. */
@Injectable({ providedIn: 'root' })
export class FeedDocketService implements DownloadRequestor {
  private readonly farmService = inject(FarmService);

  async loadWantedFiles(): Promise<DownloadableFileSpec[]> {
    // Without farm summaries there are no farms to ask, and the result is an empty list.
    const farms = (await this.farmService.loadFarmSummaries()) ?? [];
    const dockets = await Promise.all(
      farms.map(({ id }) => this.farmService.load('feedDockets', { ofFarm: id })),
    );
    const lines = dockets.flat().flatMap(({ items = [] }) => items);
    // Filters and maps in one step: a line gives one file or none. A name with a path in it is
    // left out, so that a docket cannot choose a folder.
    return lines.flatMap(({ isVisible, fileID, fileName }) =>
      isVisible && fileID && isBareFileName(fileName) ? [{ fileId: fileID, fileName }] : [],
    );
  }
}
