import { inject, Injectable } from '@angular/core';

import { type Moment } from '@/core/dates/time';
import { KeyService } from '@/records/key.service';
import { type FeedHandler } from '@/server/feed/feed-handlers';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { type FeedUpdateType } from '@/server/transport/server-messages';

import { nextArrivals, type TankerArrivals } from './tanker-arrivals';

/** Knows when the milk tanker is expected at each farm. */
@Injectable({ providedIn: 'root' })
export class TankerEtaService implements FeedHandler {
  readonly channel = 'TANKER_ETA';

  private readonly keyService = inject(KeyService);
  private readonly sessionStorageService = inject(SessionStorageService);

  async handleFeed(data: TankerArrivals | null | undefined, updateType?: FeedUpdateType): Promise<void> {
    if (!data) return console.warn(`TankerEtaService: the download has no arrivals (${updateType})`);
    const key = this.keyService.getTankerEtaKey();
    await this.sessionStorageService.changeValues([key], (values) => {
      const others = updateType === 'FULL' ? null : values.get<TankerArrivals>(key);
      values.set(key, { ...others, ...data });
    });
  }

  /** By farm id. A farm that no tanker is on its way to isn't there. */
  async loadNextTankerEtaMap(): Promise<ReadonlyMap<number, Moment>> {
    const key = this.keyService.getTankerEtaKey();
    return nextArrivals(await this.sessionStorageService.loadValue<TankerArrivals>(key, {}));
  }
}
