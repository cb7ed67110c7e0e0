import { addHalfDays, type HalfDay, type Now } from '@/core/dates/time';

import { type Imported, isImported } from '../external-provider';
import {
  dosedHalfDays,
  getEstimatedTreatmentCompletedDate,
  isAllDosesGiven,
  isNextPlannedDoseDateOverdue,
  lastGiven,
  withPassedDoses,
} from './doses';
import { isOpen, isTreating, type WithheldCourse } from './herd-treatment';

/**
 * When treatment ended or will end, and withholding of milk and meat begins. While treating, a dose that is late at
 * `now` counts as given now, or as planned if the treatment was imported. Merges and reports leave out `now`: for them,
 * no dose is late.
 */
export function endOfTreatment(treatment: WithheldCourse & Imported, now?: Now): HalfDay {
  const course = now ? withPassedDoses(treatment, now) : treatment;
  const by = isTreating(course) ? now : undefined;
  const end = recordedEnd(course) || getEstimatedTreatmentCompletedDate(course, by);
  return Math.max(end, course.treatmentStartDate, lastGiven(course) ?? 0) as HalfDay;
}

/** `null` while treating, even if a date remains from an earlier completion. */
export function recordedEnd(course: WithheldCourse): HalfDay | null | undefined {
  return isTreating(course) ? null : course.lastTreatmentDate;
}

/**
 * Without a known unit or frequency, the longest possible period is assumed, so that no milk goes into the vat too
 * early.
 */
function getWithholdingHalfDays({
  milkingWithholdingPeriod: period,
  milkingWithholdingType: type,
  milkingFrequency: frequency,
}: WithheldCourse): number {
  if (!period) return 0;
  // The half-day of the last dose doesn't count, whatever the unit.
  if (type === 'Hours') return Math.ceil(period / 12) + 1;
  if (type === 'Days') return 2 * period + 1;
  return type === 'Milkings' && frequency === 'Twice Daily' ? period + 1 : 2 * period + 2;
}

/**
 * The first half-day whose milk may go into the vat again, as far as this treatment goes. While a dose is late at `now`,
 * this is never before the next half-day, and neither is it while the treatment of a cow is open that has lost its period,
 * or was imported without one.
 */
export function getEstimatedRTVDate(course: WithheldCourse & Imported, now?: Now): HalfDay {
  const halfDays = getWithholdingHalfDays(course);
  const extension = halfDays && course.extendWhpBy24Hrs === 'Yes' ? 2 : 0;
  const clear = addHalfDays(endOfTreatment(course, now), halfDays + extension);
  if (!now) return clear;
  const isLate =
    isTreating(course) &&
    !isImported(course) &&
    !isAllDosesGiven(course) &&
    isNextPlannedDoseDateOverdue(course, now);
  const isEndless =
    isOpen(course) && 'animalKestrow' in course && typeof course.milkingWithholdingPeriod !== 'number';
  return isLate || isEndless ? (Math.max(clear, addHalfDays(now.halfDay, 1)) as HalfDay) : clear;
}

export function getMeatWithholdingClearByDate(course: WithheldCourse, now?: Now): HalfDay {
  const days = course.meatWithholdingPeriod;
  return addHalfDays(endOfTreatment(course, now), days ? 2 * days + 1 : 0);
}

/** Not before the start, nor before a recorded dose. An earlier end may be corrected. */
export function earliestEndOfTreatment(course: WithheldCourse): HalfDay {
  return Math.max(course.treatmentStartDate, ...dosedHalfDays(course)) as HalfDay;
}
