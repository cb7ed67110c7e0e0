import { inject, Injectable } from '@angular/core';

import { Clock } from '@/core/dates/clock';

import { FarmFiguresService, type OfFarms } from './farm-figures.service';
import { type PlxDisplayInfo, plxDisplayInfo, type PlxFarmData } from './plx-display-info';

/** Knows how far each farm is in the co-operative's framework. */
@Injectable({ providedIn: 'root' })
export class PlxService extends FarmFiguresService<PlxFarmData> {
  readonly channel = 'PLX_DATA';
  private readonly clock = inject(Clock);

  /** Of the farm that the app works on. */
  async loadPlxDisplayInfo(): Promise<PlxDisplayInfo> {
    const { figures } = await this.loadCurrentFarm();
    return plxDisplayInfo(figures ?? {}, this.clock.now());
  }

  /** An update may name only the season that has changed. */
  protected override updated(stored: OfFarms<PlxFarmData>, received: OfFarms<PlxFarmData>) {
    const farms = Object.entries(received).map(([id, figures]) => [id, { ...stored[id], ...figures }]);
    return { ...stored, ...Object.fromEntries(farms) } as OfFarms<PlxFarmData>;
  }
}
