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

/** The current farm's milk figures. The lists are empty if the co-operative has sent none. */
export interface MpqDisplayInfo {
  readonly farmId?: number;
  readonly recentDays: readonly MeasureRow[];
  readonly months: readonly MpqMonthSummary[];
}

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
      /** A getter, since no screen shows the months yet. */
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

  /** An update has all farms with milk figures: those that aren't in it have none any more. */
  protected override updated(stored: OfFarms<MpqFarmData>, received: OfFarms<MpqFarmData>) {
    const now = this.clock.now();
    const farms = Object.entries(received).map(([id, figures]) => [
      id,
      stored[id] ? updatedMilkFigures(stored[id], figures, now) : figures,
    ]);
    return Object.fromEntries(farms) as OfFarms<MpqFarmData>;
  }
}
