import { type Now } from '@/core/dates/time';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { isAllDosesGiven, nextPlannedDose } from '@/records/herd-treatments/doses';
import { hasOtherOutcome } from '@/records/herd-treatments/outcomes';
import { meatClearBy } from '@/records/herd-treatments/withholding';

export function isTreating({ status }: AnimalTreatment): boolean {
  return status === 'Treating';
}

export function isWithholding({ status }: AnimalTreatment): boolean {
  return status === 'Withholding';
}

export function isCompleted(treatment: AnimalTreatment): boolean {
  return treatment.status === 'Completed' || hasOtherOutcome(treatment);
}

/** Late doses included. */
export function isDueToday(treatment: AnimalTreatment, now: Now): boolean {
  return isTreating(treatment) && nextPlannedDose(treatment) < now.tomorrow;
}

/** Something can be done for her in this half-day: a dose given, or the treatment completed. */
export function isDueNow(treatment: AnimalTreatment, now: Now): boolean {
  return isTreating(treatment) && (isAllDosesGiven(treatment) || nextPlannedDose(treatment) <= now.halfDay);
}

export function isMeatWithheld(treatment: AnimalTreatment, now: Now): boolean {
  return meatClearBy(treatment) > now.time;
}
