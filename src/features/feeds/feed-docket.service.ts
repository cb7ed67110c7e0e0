import { inject, Injectable } from '@angular/core';

import { isBareFileName } from '@/platform/files';
import { type FeedDocket, type FeedDocketItem } from '@/records/feed-docket';
import { type DownloadableFileSpec, type DownloadRequestor } from '@/server/documents/download-requestors';
import { FarmService } from '@/server/farm-data/farm.service';
import { type FeedHandler } from '@/server/feed/feed-handlers';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { type FeedUpdateType } from '@/server/transport/server-messages';

/** What came on the dockets of all farms. */
interface FeedDocketsSummary {
  /** By the lines' identities. */
  readonly allDocketItemWrappers: Readonly<Record<string, FeedDocketItemWrapper>>;
}

interface FeedDocketItemWrapper {
  readonly idFarmLogical: number;
  readonly item: FeedDocketItem;
}

/** By the farm's id, and by names that are the server's own. */
type Dockets = Readonly<Record<string, { feedDockets?: Readonly<Record<string, FeedDocket | null>> } | null>>;

/** Has the declarations that came with feed on the device, for whoever asks for them in the shed. */
@Injectable({ providedIn: 'root' })
export class FeedDocketService implements FeedHandler, DownloadRequestor {
  readonly channel = 'TORV_FEED_DOCKETS';
  private readonly farmService = inject(FarmService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly key = 'feed:TORV_FEED_DOCKETS_SUMMARY:';

  /** Lines that an update doesn't name stay as they are. */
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
