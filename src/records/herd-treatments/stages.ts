import { addHalfDays, type HalfDay, type Now } from '@/core/dates/time';

import {
  getNextPlannedDoseDate,
  isAllDosesGiven,
  isNextPlannedDoseDateOverdue,
  lastGivenDose,
} from './doses';
import { type DoseCourse, type HerdTreatment, type WithheldCourse } from './herd-treatment';
import { hasOtherOutcomeStatus } from './outcomes';
import {
  endOfTreatment,
  endTreatment,
  getEstimatedRTVDate,
  getMeatWithholdingClearByDate,
} from './withholding';

interface Staged {
  status: string;
}

type Ended = Staged & WithheldCourse & Partial<Pick<HerdTreatment, 'returnedToVATDate' | 'clearedDate'>>;

export function isTreating({ status }: Staged): boolean {
  return status === 'Treating';
}

export function isWithholding({ status }: Staged): boolean {
  return status === 'Withholding';
}

/** Not where somebody has given another dose since, or lengthened the period: her milk would be used too early. */
export function isWithheldAsBefore(treatment: Staged & WithheldCourse, before: WithheldCourse): boolean {
  return isWithholding(treatment) && getEstimatedRTVDate(treatment) <= getEstimatedRTVDate(before);
}

/** "Cleared" are cows that were dried off: there is no vat for them to return to yet. */
export function isCompleted(treatment: Staged): boolean {
  return ['Completed', 'Cleared'].includes(treatment.status) || hasOtherOutcomeStatus(treatment);
}

/** When the animals went back to the vat, or were clear to. */
export function endedDate(treatment: Ended): HalfDay | null | undefined {
  const isEnded = ['Completed', 'Cleared'].includes(treatment.status);
  return isEnded ? treatment.clearedDate || treatment.returnedToVATDate : undefined;
}

/** Who ended a treatment may not have known of its last dose, or of the period. Then somebody has to see them once more. */
export function withholdAgain(treatment: Ended): void {
  const ended = endedDate(treatment);
  if (!ended || !treatment.milkingWithholdingPeriod || getEstimatedRTVDate(treatment) <= ended) return;
  Object.assign(treatment, { status: 'Withholding', returnedToVATDate: null, clearedDate: null });
}

/**
 * Puts on a treatment what was corrected on a form. Whoever has returned or cleared the animals meanwhile didn't know
 * that their milk is withheld for longer: somebody has to see them once more.
 */
export function correctTreatment<T extends HerdTreatment>(treatment: T, answers: Partial<T>): void {
  const ended = endedDate(treatment);
  const safe = ended && Math.max(ended, getEstimatedRTVDate(treatment));
  Object.assign(treatment, answers);
  if (safe && getEstimatedRTVDate(treatment) > safe) withholdAgain(treatment);
}

export function isNextPlannedDoseDateBeyondToday(course: DoseCourse, now: Now): boolean {
  return getNextPlannedDoseDate(course) >= now.tomorrow;
}

/** Those who are to get a dose today; late ones included. */
export function getTreatingDueTreatments<T extends Staged & DoseCourse>(
  treatments: readonly T[],
  now: Now,
): T[] {
  return treatments.filter(
    (treatment) => isTreating(treatment) && !isNextPlannedDoseDateBeyondToday(treatment, now),
  );
}

export function getTreatingUpcomingTreatments<T extends Staged & DoseCourse>(
  treatments: readonly T[],
  now: Now,
): T[] {
  return treatments.filter(
    (treatment) => isTreating(treatment) && isNextPlannedDoseDateBeyondToday(treatment, now),
  );
}

/** Something can be done for her in this half-day: a dose given, or the treatment completed. */
export function isTreatingAndReady(treatment: Staged & DoseCourse, now: Now): boolean {
  return (
    isTreating(treatment) && (isAllDosesGiven(treatment) || getNextPlannedDoseDate(treatment) <= now.halfDay)
  );
}

/**
 * When a cow's milk is clear of this treatment. A late dose is still to come: it counts as given now, and until she has
 * had it she doesn't go back into the vat.
 */
export function clearOfTreatment(treatment: Staged & WithheldCourse, now: Now): HalfDay {
  const isLate =
    isTreating(treatment) && !isAllDosesGiven(treatment) && isNextPlannedDoseDateOverdue(treatment, now);
  if (!isLate) return getEstimatedRTVDate(treatment);
  const lastTreatmentDate = Math.max(endOfTreatment(treatment), now.halfDay) as HalfDay;
  const date = getEstimatedRTVDate({ ...treatment, lastTreatmentDate });
  return Math.max(date, addHalfDays(now.halfDay, 1)) as HalfDay;
}

/** No more doses are to come, though some were planned: another drug is given now. */
export function endWithLastDose(treatment: Staged & WithheldCourse, now: Now): void {
  const last = lastGivenDose(treatment);
  if (!isTreating(treatment) || !last) return;
  endTreatment(treatment, last, now);
  treatment.status = 'Withholding';
}

export function isMeatWithholdingClearByDateInFuture(treatment: WithheldCourse, now: Now): boolean {
  return getMeatWithholdingClearByDate(treatment) > now.time;
}
