import { inject, Injectable } from '@angular/core';

import { Clock } from '@/core/dates/clock';
import { type Moment } from '@/core/dates/time';

import { FarmFiguresService } from './farm-figures.service';
import { nextArrivals, type TankerArrivals } from './tanker-arrivals';

/** Knows when the milk tanker is expected at each farm. */
@Injectable({ providedIn: 'root' })
export class TankerEtaService extends FarmFiguresService<TankerArrivals[string]> {
  readonly channel = 'TANKER_ETA';
  private readonly clock = inject(Clock);

  /** By farm id. A farm that no tanker is on its way to isn't there. */
  async loadNextTankerEtaMap(): Promise<ReadonlyMap<number, Moment>> {
    return nextArrivals(await this.loadFarms(), this.clock.now());
  }
}
