import { halfDaysInRange, isInRange, overlapsMonth } from '@/core/dates/ranges';
import { addMonths, type Day, type HalfDay, halfDayOf, type Moment } from '@/core/dates/time';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { getEstimatedRTVDate } from '@/records/herd-treatments/withholding';

/**
 * The half-days in which a cow's milk is withheld: until it is clear, even if she was returned on another day. Dates of
 * imported records may have a time.
 */
export function getHalfDaysOutOfVatForTreatment(treatment: AnimalTreatment): HalfDay[] {
  const [from, to] = [treatment.treatmentStartDate, getEstimatedRTVDate(treatment)].map(halfDayOf);
  return halfDaysInRange(from, to);
}

export function isTreatmentOutOfVatDuringMonth(treatment: AnimalTreatment, month: Day): boolean {
  return overlapsMonth(treatment.treatmentStartDate, getEstimatedRTVDate(treatment), month);
}

export function getDaysOutOfVatForMonth(treatment: AnimalTreatment, month: Day): number {
  return halfDaysToDaysInPeriod(getHalfDaysOutOfVatForTreatment(treatment), month, addMonths(month, 1));
}

export function halfDaysToDaysInPeriod(halfDays: readonly HalfDay[], from: Moment, to: Moment): number {
  return halfDays.filter((halfDay) => isInRange(halfDay, from, to)).length / 2;
}
