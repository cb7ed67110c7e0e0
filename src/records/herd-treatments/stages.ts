import { addHalfDays, type HalfDay, type Now } from '@/core/dates/time';

import { type Imported, isImported } from '../external-provider';
import {
  getNextPlannedDoseDate,
  isAllDosesGiven,
  isNextPlannedDoseDateOverdue,
  lastGivenDose,
} from './doses';
import { type DoseCourse, type HerdTreatment, type WithheldCourse } from './herd-treatment';
import { hasOtherOutcomeStatus } from './outcomes';
import {
  endTreatment,
  getEstimatedRTVDate,
  getMeatWithholdingClearByDate,
  resumeTreatment,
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

/** Not where somebody has planned another dose since: nobody would ever be asked for it. */
export function isTreatedAsBefore(treatment: Staged & DoseCourse, before: DoseCourse): boolean {
  return isTreating(treatment) && !plansMoreThan(treatment, before);
}

/**
 * Another version didn't know of a dose that is still to come. One without a number says nothing of how many there were
 * to be.
 */
export function plansMoreThan(course: DoseCourse, { numberOfDoses }: DoseCourse): boolean {
  return !isAllDosesGiven(course) && (course.numberOfDoses ?? 1) > (numberOfDoses || Infinity);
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
 * that their milk is withheld for longer: somebody has to see them once more. With more doses than were planned when the
 * form was `opened`, and since, it goes on.
 */
export function correctTreatment<T extends HerdTreatment>(
  treatment: T,
  answers: Partial<T>,
  opened: Partial<T> = treatment,
): void {
  const ended = endedDate(treatment);
  const safe = ended && Math.max(ended, getEstimatedRTVDate(treatment));
  // A record without a number says nothing of how many there were to be.
  const plannedBefore = [opened, treatment].map(({ numberOfDoses }) => numberOfDoses || Infinity);
  const hasMoreDoses = (answers.numberOfDoses ?? 0) > Math.max(...plannedBefore);
  Object.assign(treatment, answers);
  if (safe && getEstimatedRTVDate(treatment) > safe) withholdAgain(treatment);
  if (isWithholding(treatment) && hasMoreDoses) resumeTreatment(treatment);
}

/** Doses of an import can't be recorded here: those whose half-day has passed count as given. */
export function withPassedDoses<T extends Staged & DoseCourse & Imported>(treatment: T, now: Now): T {
  if (!isTreating(treatment) || !isImported(treatment) || isAllDosesGiven(treatment)) return treatment;
  const administeredDate = getNextPlannedDoseDate(treatment);
  // Where the date can't be told, it hasn't passed.
  if (!(administeredDate < now.halfDay)) return treatment;
  const dose = { externalGUID: `${administeredDate}`, active: true, administeredDate };
  const treatmentDoses = [...(treatment.treatmentDoses ?? []), dose];
  return withPassedDoses({ ...treatment, treatmentDoses }, now);
}

/** Who has had all doses waits only to be completed, which can be done now; an import is completed elsewhere. */
export function isNextPlannedDoseDateBeyondToday(course: DoseCourse & Imported, now: Now): boolean {
  return isAllDosesGiven(course) ? isImported(course) : getNextPlannedDoseDate(course) >= now.tomorrow;
}

type Treated = Staged & DoseCourse & Imported;

/** Those who are to get a dose today; late ones included. */
export function getTreatingDueTreatments<T extends Treated>(treatments: readonly T[], now: Now): T[] {
  return dueWhen(treatments, now, (dose) => dose < now.tomorrow);
}

export function getTreatingUpcomingTreatments<T extends Treated>(treatments: readonly T[], now: Now): T[] {
  return dueWhen(treatments, now, (dose) => dose >= now.tomorrow);
}

/** In the morning, those who are due only in the afternoon. */
export function getTreatingLaterTodayTreatments<T extends Treated>(treatments: readonly T[], now: Now): T[] {
  return dueWhen(treatments, now, (dose) => now.halfDay < dose && dose < now.tomorrow);
}

function dueWhen<T extends Treated>(
  treatments: readonly T[],
  now: Now,
  isThen: (dose: HalfDay) => boolean,
): T[] {
  return treatments.filter((treatment) => {
    const course = withPassedDoses(treatment, now);
    return isTreating(course) && !isAllDosesGiven(course) && isThen(getNextPlannedDoseDate(course));
  });
}

/** Those who have had all doses, of whom somebody has to say that treatment is complete. */
export function getTreatingToCompleteTreatments<T extends Treated>(treatments: readonly T[]): T[] {
  return treatments.filter(
    (treatment) => isTreating(treatment) && isAllDosesGiven(treatment) && !isImported(treatment),
  );
}

/** Something can be done for her in this half-day: a dose given, or the treatment completed. */
export function isTreatingAndReady(treatment: Treated, now: Now): boolean {
  if (!isTreating(treatment)) return false;
  return isAllDosesGiven(treatment)
    ? !isImported(treatment)
    : getNextPlannedDoseDate(treatment) <= now.halfDay;
}

/**
 * When a cow's milk is clear of this treatment. One whose dose is late stays out until she has had it, as does one whose
 * import doesn't say how long her milk is withheld.
 */
export function clearOfTreatment(course: Staged & WithheldCourse & Imported, now: Now): HalfDay {
  const treatment =
    typeof course.milkingWithholdingPeriod === 'number' ? withPassedDoses(course, now) : course;
  const date = getEstimatedRTVDate(treatment, now);
  const isLate =
    isTreating(treatment) && !isAllDosesGiven(treatment) && isNextPlannedDoseDateOverdue(treatment, now);
  return isLate ? (Math.max(date, addHalfDays(now.halfDay, 1)) as HalfDay) : date;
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
