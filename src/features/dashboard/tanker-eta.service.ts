/*
 * Finds out when a tanker is next expected at the farms: the inherited `loadFarms` fetches the
 * figures of its channel, and `nextArrivals` picks the moments from them, measured against the
 * current time.
 */
import { inject, Injectable } from '@angular/core';

import { Clock } from '@/core/dates/clock';
import { type Moment } from '@/core/dates/time';

import { FarmFiguresService } from './farm-figures.service';
import { nextArrivals, type TankerArrivals } from './tanker-arrivals';

@Injectable({ providedIn: 'root' })
export class TankerEtaService extends FarmFiguresService<TankerArrivals[string]> {
  readonly channel = 'TANKER_ETA';
  private readonly clock = inject(Clock);

  /** By farm id. Farms without an expected tanker are missing. */
  async loadNextTankerEtaMap(): Promise<ReadonlyMap<number, Moment>> {
    return nextArrivals(await this.loadFarms(), this.clock.now());
  }
}
