import { inject, Injectable } from '@angular/core';

import { isBareFileName } from '@/platform/files';
import { type FeedDocket, type FeedDocketItem } from '@/records/feed-docket';
import { type DownloadableFileSpec, type DownloadRequestor } from '@/server/documents/download-requestors';
import { FarmService } from '@/server/farm-data/farm.service';
import { type FeedHandler } from '@/server/feed/feed-handlers';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { type FeedUpdateType } from '@/server/transport/server-messages';

/** The lines of all farms' dockets. */
interface FeedDocketsSummary {
  /** By `id` of the line. */
  readonly allDocketItemWrappers: Readonly<Record<string, FeedDocketItemWrapper>>;
}

interface FeedDocketItemWrapper {
  readonly idFarmLogical: number;
  readonly item: FeedDocketItem;
}

/** By farm id, then by keys of the server. */
type Dockets = Readonly<Record<string, { feedDockets?: Readonly<Record<string, FeedDocket | null>> } | null>>;

/** Downloads the declarations of delivered feed, so that they can be shown without a connection. */
@Injectable({ providedIn: 'root' })
export class FeedDocketService implements FeedHandler, DownloadRequestor {
  readonly channel = 'TORV_FEED_DOCKETS';
  private readonly farmService = inject(FarmService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly key = 'feed:TORV_FEED_DOCKETS_SUMMARY:';

  /** Lines that aren't in an update stay as they are. */
  async handleFeed(received: Dockets | null | undefined, updateType?: FeedUpdateType): Promise<void> {
    if (!received) return;
    const sent = Object.entries(received);
    if (!sent.length && updateType !== 'FULL') return;
    await this.sessionStorageService.changeValues([this.key], (values) => {
      const stored = updateType === 'FULL' ? null : values.get<FeedDocketsSummary>(this.key);
      const wrappers = { ...stored?.allDocketItemWrappers };
      for (const [farmId, farm] of sent) {
        for (const docket of Object.values(farm?.feedDockets ?? {})) {
          for (const item of docket?.items ?? []) {
            if (!item) continue;
            if (docket?.cancelled || !item.isVisible) delete wrappers[item.id];
            else wrappers[item.id] = { idFarmLogical: Number(farmId), item };
          }
        }
      }
      values.set(this.key, { allDocketItemWrappers: wrappers } satisfies FeedDocketsSummary);
    });
  }

  async loadWantedFiles(): Promise<DownloadableFileSpec[]> {
    const summary = await this.sessionStorageService.loadValue<FeedDocketsSummary>(this.key);
    const farms = new Set((await this.farmService.loadFarmSummaries())?.map(({ id }) => id));
    const lines = Object.values(summary?.allDocketItemWrappers ?? {});
    return lines.flatMap(({ idFarmLogical, item: { fileID, fileName } }) =>
      farms.has(idFarmLogical) && fileID && isBareFileName(fileName) ? [{ fileId: fileID, fileName }] : [],
    );
  }
}
