import { halfDaysInRange, isInRange, overlapsMonth } from '@/core/dates/ranges';
import { addMonths, type Day, type HalfDay, halfDayOf, type Moment } from '@/core/dates/time';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { getEstimatedRTVDate } from '@/records/herd-treatments/withholding';

/**
 * When a cow's milk is kept out of the vat: until it is clear, also when she came back on another day. Records from
 * elsewhere may bear the time of day.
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
