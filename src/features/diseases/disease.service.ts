/*
 * Supplies disease names from two sources: the stored list of diseases, and the farm's own animal
 * treatments, which `recentDiseases` filters and ranks. Nothing is kept here between calls.
 */
import { inject, Injectable } from '@angular/core';

import { Clock } from '@/core/dates/clock';
import { named } from '@/core/lists/named';
import { feedKeys } from '@/records/feed-keys';
import { FarmService } from '@/server/farm-data/farm.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { recentDiseases } from './recent-diseases';

@Injectable({ providedIn: 'root' })
export class DiseaseService {
  private readonly clock = inject(Clock);
  private readonly farmService = inject(FarmService);
  private readonly sessionStorageService = inject(SessionStorageService);

  async loadDiseaseNames(): Promise<string[]> {
    const diseases = await this.sessionStorageService.loadValue<{ name: string }[]>(feedKeys.TORV_DISEASES);
    return named(diseases).map(({ name }) => name);
  }

  /** The most frequent first. */
  async loadRecentlyUsedDiseaseNames(ofFarm?: number): Promise<string[]> {
    // The clock is read after the treatments have arrived, so a slow load can't leave the ranking
    // with an outdated month.
    return recentDiseases(await this.farmService.load('animalTreatments', { ofFarm }), this.clock.now());
  }
}
