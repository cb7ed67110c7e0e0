import { seasonStart, seasonYearOf } from '@/core/dates/seasons';
import { addMonths, type Moment, type Now } from '@/core/dates/time';
import { sortedBy } from '@/core/lists/sorted-by';
import { type AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { cowKey, cowKeys, cowNumber } from '@/records/herd-treatments/cow-keys';

/**
 * A cow's recent treatments for a disease, newest first. After a cow has died or was sold, another one may get her
 * number: then earlier treatments are left out.
 */
export function previousTreatments(
  animalIdOrBirthId: string,
  diseaseName: string,
  treatments: readonly AnimalTreatment[],
  sickAndDiseased: readonly SickAndDiseasedRecord[],
  now: Now,
): AnimalTreatment[] {
  const cow = cowKey(animalIdOrBirthId);
  const ofCow = treatments.filter((treatment) => cowKeys(treatment).includes(cow));
  const departures = [
    ...ofCow.map(({ status, ageOfCowAtDeath, otherOutcomeDate }) => ({
      hasLeft: !!ageOfCowAtDeath || status === 'Sold',
      date: otherOutcomeDate,
    })),
    ...sickAndDiseased
      .filter((record) => cowKey(cowNumber(record)) === cow)
      .map(({ outcome, ageOfCowAtDeath, outcomeDate }) => ({
        hasLeft: !!ageOfCowAtDeath || outcome === 'Sold',
        date: outcomeDate,
      })),
  ];
  const left = Math.max(0, ...departures.map(({ hasLeft, date }) => (hasLeft && date) || 0));
  const start = startOfHistory(now);
  const hers = ofCow.filter(
    ({ disease, treatmentStartDate }) =>
      disease.name === diseaseName && treatmentStartDate > left && treatmentStartDate >= start,
  );
  return sortedBy(hers, ({ treatmentStartDate }) => [treatmentStartDate]).reverse();
}

/** The start of last season, but at least 18 months ago. */
function startOfHistory({ time }: Now): Moment {
  return Math.min(addMonths(time, -18), seasonStart(seasonYearOf(time) - 1));
}
