/*
 * Keeps the figures of each farm through its base class and turns those of the current farm into
 * display info for the present time.
 */
import { inject, Injectable } from '@angular/core';

import { Clock } from '@/core/dates/clock';

import { FarmFiguresService, type OfFarms } from './farm-figures.service';
import { type PlxDisplayInfo, plxDisplayInfo, type PlxFarmData } from './plx-display-info';

/** Stores each farm's progress in the co-operative's framework. */
@Injectable({ providedIn: 'root' })
export class PlxService extends FarmFiguresService<PlxFarmData> {
  readonly channel = 'PLX_DATA';
  private readonly clock = inject(Clock);

  async loadPlxDisplayInfo(): Promise<PlxDisplayInfo> {
    const { figures } = await this.loadCurrentFarm();
    // The clock is read after loading. A farm without figures gets empty seasons.
    return plxDisplayInfo(figures ?? {}, this.clock.now());
  }

  /** An update may only have one of the two seasons. */
  protected override updated(stored: OfFarms<PlxFarmData>, received: OfFarms<PlxFarmData>) {
    // Merges by season: an update with only `thisSeason` keeps the stored `lastSeason`, but
    // replaces `thisSeason` as a whole, including its months. Farms that aren't in the update stay
    // as they are.
    const farms = Object.entries(received).map(([id, figures]) => [id, { ...stored[id], ...figures }]);
    return { ...stored, ...Object.fromEntries(farms) } as OfFarms<PlxFarmData>;
  }
}
