import { inject, Injectable } from '@angular/core';

import { Clock } from '@/core/dates/clock';
import { type Moment } from '@/core/dates/time';

import { FarmFiguresService, type OfFarms } from './farm-figures.service';
import {
  fatToProtein,
  type MeasureRow,
  milkMonths,
  type MpqFarmData,
  type MpqMonthSummary,
  recentMilk,
  updatedMilkFigures,
} from './milk-figures';

/** What screens show of the current farm's milk: nothing where the co-operative has told nothing. */
export interface MpqDisplayInfo {
  readonly farmId?: number;
  readonly recentDays: readonly MeasureRow[];
  readonly months: readonly MpqMonthSummary[];
}

/** Knows how much milk each farm has sent, and how good it was. */
@Injectable({ providedIn: 'root' })
export class MpqDataService extends FarmFiguresService<MpqFarmData> {
  readonly channel = 'MPQ_DATA';
  private readonly clock = inject(Clock);

  async loadKestrowDisplayInfo(): Promise<MpqDisplayInfo> {
    const { farmId, figures } = await this.loadCurrentFarm();
    const now = this.clock.now();
    return {
      farmId,
      recentDays: figures ? recentMilk(figures, now) : [],
      /** No screen shows them yet: worked out when one does. */
      get months() {
        return figures ? milkMonths(figures, now) : [];
      },
    };
  }

  /** By the start of the month. */
  async loadMonthlyProteinFatRatioMap(): Promise<ReadonlyMap<Moment, string>> {
    const { figures } = await this.loadCurrentFarm();
    return fatToProtein(figures ?? {});
  }

  /** Each update names all farms that have milk figures: the others have none any more. */
  protected override updated(stored: OfFarms<MpqFarmData>, received: OfFarms<MpqFarmData>) {
    const now = this.clock.now();
    const farms = Object.entries(received).map(([id, figures]) => [
      id,
      stored[id] ? updatedMilkFigures(stored[id], figures, now) : figures,
    ]);
    return Object.fromEntries(farms) as OfFarms<MpqFarmData>;
  }
}
