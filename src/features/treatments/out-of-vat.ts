import { halfDaysInRange, isInRange, overlapsMonth } from '@/core/dates/ranges';
import { addMonths, type Day, type HalfDay, type Moment } from '@/core/dates/time';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { estimatedReturn } from '@/records/herd-treatments/withholding';

/** When a cow's milk is kept out of the vat: until it is clear, also when she came back on another day. */
export function halfDaysOutOfVat(treatment: AnimalTreatment): HalfDay[] {
  return halfDaysInRange(treatment.treatmentStartDate, estimatedReturn(treatment));
}

export function isOutOfVatDuring(month: Day, treatment: AnimalTreatment): boolean {
  return overlapsMonth(treatment.treatmentStartDate, estimatedReturn(treatment), month);
}

export function daysOutOfVatIn(month: Day, treatment: AnimalTreatment): number {
  return daysInRange(halfDaysOutOfVat(treatment), month, addMonths(month, 1));
}

export function daysInRange(halfDays: readonly HalfDay[], from: Moment, to: Moment): number {
  return halfDays.filter((halfDay) => isInRange(halfDay, from, to)).length / 2;
}
