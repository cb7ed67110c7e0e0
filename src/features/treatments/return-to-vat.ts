import { type HalfDay, morningOf, type Now } from '@/core/dates/time';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { clearOfTreatment, isTreating, isWithholding } from '@/records/herd-treatments/stages';

import { cowKeys, isTwiceNamed } from './cow';

/** From when each cow's milk is clear of all her open treatments, by each key of hers. */
export type ReturnDates = ReadonlyMap<string, HalfDay>;

/** Takes all treatments of a farm: a cow may have several at a time. */
export function getAnimalIdToEstimatedRtvMap(treatments: readonly AnimalTreatment[], now: Now): ReturnDates {
  const dates = new Map<string, HalfDay>();
  const withhold = (cow: readonly string[], until: number) => {
    const sooner = cow.filter((key) => (dates.get(key) ?? 0) < until);
    for (const key of sooner) dates.set(key, until as HalfDay);
    return sooner.length > 0;
  };

  for (const treatment of treatments) {
    // Where the date can't be told, it never comes.
    if (isTreating(treatment) || isWithholding(treatment))
      withhold(cowKeys(treatment), clearOfTreatment(treatment, now) || Infinity);
  }
  // What withholds her under her number does so under her birth id, and the other way round.
  const twiceNamed = treatments.filter(isTwiceNamed).map(cowKeys);
  const passOn = (cow: string[]) => withhold(cow, Math.max(...cow.map((key) => dates.get(key) ?? 0)));
  while (twiceNamed.filter(passOn).length > 0);
  return dates;
}

/** When the last of these cows is clear; nothing when none of them has an open treatment. */
export function getEstimatedRTVDateMax(
  cows: readonly AnimalTreatment[],
  dates: ReturnDates,
): HalfDay | undefined {
  const known = cows.flatMap(cowKeys).flatMap((key) => dates.get(key) ?? []);
  return known.length ? (Math.max(...known) as HalfDay) : undefined;
}

export function isEstimatedRTVDateMaxInFuture(
  cows: readonly AnimalTreatment[],
  dates: ReturnDates,
  now: Now,
): boolean {
  return (getEstimatedRTVDateMax(cows, dates) ?? 0) > now.time;
}

/** Takes all treatments of a farm. */
export function getWithholdingReadyToReturnTreatments(
  treatments: readonly AnimalTreatment[],
  now: Now,
): AnimalTreatment[] {
  const dates = getAnimalIdToEstimatedRtvMap(treatments, now);
  return treatments.filter(
    (treatment) => isWithholding(treatment) && !isEstimatedRTVDateMaxInFuture([treatment], dates, now),
  );
}

/**
 * The day on which a cow may have left the herd: most do when they could have gone back to the vat. Takes all
 * treatments of a farm.
 */
export function proposedOutcomeDate(
  treatment: AnimalTreatment,
  treatments: readonly AnimalTreatment[],
  now: Now,
): HalfDay {
  const dates = getAnimalIdToEstimatedRtvMap(treatments, now);
  const date = treatment.returnedToVATDate || getEstimatedRTVDateMax([treatment], dates);
  return morningOf(Math.min(date || now.halfDay, now.halfDay));
}
