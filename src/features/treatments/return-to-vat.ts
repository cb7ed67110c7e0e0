import { type HalfDay, morningOf, type Now } from '@/core/dates/time';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { isTreating, isWithholding } from '@/records/herd-treatments/stages';
import { getEstimatedRTVDate } from '@/records/herd-treatments/withholding';

import { cowKey } from './cow';

/** From when each cow's milk is clear of all her open treatments. */
export type ReturnDates = ReadonlyMap<string, HalfDay>;

/** Takes all treatments of a farm: a cow may have several at a time. */
export function getAnimalIdToEstimatedRtvMap(treatments: readonly AnimalTreatment[]): ReturnDates {
  const dates = new Map<string, HalfDay>();
  for (const treatment of treatments) {
    if (!isTreating(treatment) && !isWithholding(treatment)) continue;
    const cow = cowKey(treatment);
    dates.set(cow, Math.max(getEstimatedRTVDate(treatment), dates.get(cow) ?? 0) as HalfDay);
  }
  return dates;
}

/** When the last of these cows is clear; nothing when none of them has an open treatment. */
export function getEstimatedRTVDateMax(
  cows: readonly AnimalTreatment[],
  dates: ReturnDates,
): HalfDay | undefined {
  const known = cows.map((cow) => dates.get(cowKey(cow))).filter((date) => date !== undefined);
  return known.length ? (Math.max(...known) as HalfDay) : undefined;
}

/** Where the date can't be told, milk is withheld. */
export function isEstimatedRTVDateMaxInFuture(
  cows: readonly AnimalTreatment[],
  dates: ReturnDates,
  now: Now,
): boolean {
  return !((getEstimatedRTVDateMax(cows, dates) ?? 0) <= now.time);
}

/** Takes all treatments of a farm. */
export function getWithholdingReadyToReturnTreatments(
  treatments: readonly AnimalTreatment[],
  now: Now,
): AnimalTreatment[] {
  const dates = getAnimalIdToEstimatedRtvMap(treatments);
  return treatments.filter(
    (treatment) => isWithholding(treatment) && !isEstimatedRTVDateMaxInFuture([treatment], dates, now),
  );
}

/** The day on which a cow may have left the herd: most do when they could have gone back to the vat. */
export function proposedOutcomeDate(treatment: AnimalTreatment, dates: ReturnDates, now: Now): HalfDay {
  const date = treatment.returnedToVATDate || getEstimatedRTVDateMax([treatment], dates);
  return morningOf(Math.min(date || now.halfDay, now.halfDay));
}
