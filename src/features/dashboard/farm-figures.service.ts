import { inject } from '@angular/core';

import { FarmService } from '@/server/farm-data/farm.service';
import { type FeedHandler } from '@/server/feed/feed-handlers';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { type FeedUpdateType } from '@/server/transport/server-messages';

/** By farm id. */
export type OfFarms<Figures> = Readonly<Record<string, Figures>>;

/** Stores a channel that comes for all farms at once, and that only the co-operative writes. */
export abstract class FarmFiguresService<Figures> implements FeedHandler {
  abstract readonly channel: string;

  private readonly farmService = inject(FarmService);
  private readonly sessionStorageService = inject(SessionStorageService);

  private get key() {
    return `feed:${this.channel}:`;
  }

  async handleFeed(
    received: OfFarms<Figures> | null | undefined,
    updateType?: FeedUpdateType,
  ): Promise<void> {
    if (!received) return console.warn(`${this.channel}: the download has no data (${updateType})`);
    await this.sessionStorageService.changeValues([this.key], (values) => {
      const stored = updateType === 'FULL' ? null : byFarm(values.get<Stored<Figures>>(this.key));
      values.set(this.key, stored ? this.updated(stored, received) : received);
    });
  }

  /** What is stored after an update. By default, farms that aren't in it stay as they are. */
  protected updated(stored: OfFarms<Figures>, received: OfFarms<Figures>): OfFarms<Figures> {
    return { ...stored, ...received };
  }

  protected async loadCurrentFarm(): Promise<{ farmId?: number; figures?: Figures }> {
    const [farm, figures] = await Promise.all([this.farmService.loadCurrentFarmSummary(), this.loadFarms()]);
    return farm ? { farmId: farm.id, figures: figures[farm.id] } : {};
  }

  protected async loadFarms(): Promise<OfFarms<Figures>> {
    return byFarm(await this.sessionStorageService.loadValue<Stored<Figures>>(this.key)) ?? {};
  }
}

/** The first versions of the app stored milk figures as a list. */
type Stored<Figures> = OfFarms<Figures> | readonly (Figures & { farmId: number })[];

function byFarm<Figures>(stored: Stored<Figures> | null): OfFarms<Figures> | null {
  if (!Array.isArray(stored)) return stored as OfFarms<Figures> | null;
  return Object.fromEntries(stored.map((figures) => [figures.farmId, figures])) as OfFarms<Figures>;
}
