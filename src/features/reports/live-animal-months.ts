/*
 * Joins two sources into the month cards for animals: the farm's treatment and sickness records,
 * and the ratios of protein to fat by month. Both are loaded together, and the cards are worked
 * out from them and the current time.
 */
import { inject } from '@angular/core';

import { animalsMonthCard, type MonthCard } from '@/features/dashboard/month-cards';
import { MpqDataService } from '@/features/dashboard/mpq-data.service';
import { FarmService } from '@/server/farm-data/farm.service';
import { type Live, live } from '@/server/farm-data/live';

import { animalMonths } from './animal-months';

/** The months of the animals pillar, for `<app-plx-months>`. */
export function liveAnimalMonths(): Live<readonly MonthCard[]> {
  // `inject` needs an injection context, so both services are fetched here and not inside the
  // async `load`.
  const farmService = inject(FarmService);
  const mpqDataService = inject(MpqDataService);
  const load = async () => {
    // If either request fails, `load` fails as a whole.
    const [records, ratios] = await Promise.all([
      farmService.load('animalTreatmentsOrSickAndDiseased'),
      mpqDataService.loadMonthlyProteinFatRatioMap(),
    ]);
    return { records, ratios };
  };
  // A month without a ratio still gets a card, with undefined passed for it.
  return live({ load, lists: ['animalTreatmentsOrSickAndDiseased'] }, ({ records, ratios }, now) =>
    animalMonths(records, now).map((month) => animalsMonthCard(month, ratios.get(month.timestamp))),
  );
}
