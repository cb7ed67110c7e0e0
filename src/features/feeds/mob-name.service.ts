/*
 * Loads the feed records and the teat salve treatments of a farm and hands them, with the current
 * time, to recentMobNames, which does the choosing.
 */
import { inject, Injectable } from '@angular/core';

import { Clock } from '@/core/dates/clock';
import { FarmService } from '@/server/farm-data/farm.service';

import { recentMobNames } from './recent-mob-names';

@Injectable({ providedIn: 'root' })
export class MobNameService {
  private readonly clock = inject(Clock);
  private readonly farmService = inject(FarmService);

  async loadRecentlyUsedMobNames(ofFarm?: number): Promise<string[]> {
    // The loads do not depend on each other, so they run side by side; if one fails, the whole
    // call fails.
    const [feeds, treatments] = await Promise.all([
      this.farmService.load('feedApplications', { ofFarm }),
      this.farmService.load('teatSalveTreatments', { ofFarm }),
    ]);
    return recentMobNames(feeds, treatments, this.clock.now());
  }
}
