import { type HalfDay } from '@/core/dates/time';

import { FeedObjectBase, type AnyRecord } from '../feed-object-base';
import { type Fallbacks, halfDay, number, texts, savedHalfDay, unlessRemoved } from '../normalise';

export interface Named {
  name?: string | null;
}

/**
 * A treatment goes from "Treating" through "Withholding" to "Completed" (back to the vat), or to one of
 * `otherOutcomes`.
 */
export class HerdTreatment extends FeedObjectBase implements AnyRecord {
  active = true;
  status = 'Treating';
  /** "Farm" or "Vet" */
  administeredBy: string | null = 'Farm';
  id: number | null = null;
  lastChanged: number | null = null;
  /** When treatment was completed and withholding began. */
  lastTreatmentDate: HalfDay | null = null;
  /** Only `letBack` sets these two. */
  readonly returnedToVATDate: HalfDay | null = null;
  readonly clearedDate: HalfDay | null = null;
  drug: Named = { name: null };
  declare lastUpdatedDate?: number;

  // The form fills these in; each kind has some of them.
  declare treatmentStartDate: HalfDay;
  declare numberOfDoses: number;
  /** Which drug it was, if `drug` is "Other". */
  declare otherDrugDetail?: string;
  declare amountPerDose?: number | null;
  /** The unit of the amount. */
  declare treatmentAmountType?: string | null;
  declare method?: string | null;
  declare milkingWithholdingPeriod?: number | null;
  declare milkingWithholdingType?: string | null;
  declare milkingFrequency?: string | null;
  declare meatWithholdingPeriod?: number | null;
}

export function isTreating({ status }: Pick<DoseCourse, 'status'>): boolean {
  return status === 'Treating';
}

export function isWithholding({ status }: Pick<DoseCourse, 'status'>): boolean {
  return status === 'Withholding';
}

/** Neither back in the vat nor ended otherwise. */
export function isOpen(course: Pick<DoseCourse, 'status'>): boolean {
  return isTreating(course) || isWithholding(course);
}

/** A dose that was given. */
export interface TreatmentDose {
  externalGUID: string;
  id?: string | null;
  /** False if the dose was recorded by mistake. */
  active: boolean;
  administeredDate: HalfDay;
  administeredBy?: string;
  notes?: string;
  lastChanged?: number;
  lastUpdatedUser?: number;
  lastUpdatedDate?: number;
}

/** The planned and the given doses of a treatment. */
export interface DoseCourse {
  status?: string;
  /** The half-day of the first dose. */
  treatmentStartDate: HalfDay;
  numberOfDoses?: number;
  /** "12 hr", "24 hr", "48 hr" or "72 hr"; missing for a single dose. */
  treatmentInterval?: string | null;
  /** Missing if all is given at once, as at drying off. */
  treatmentDoses?: readonly TreatmentDose[] | null;
  lastTreatmentDate?: HalfDay | null;
}

/** A course of doses after which milk and meat are withheld. */
export interface WithheldCourse extends DoseCourse {
  milkingWithholdingPeriod?: number | null;
  /** "Milkings", "Days" or "Hours" */
  milkingWithholdingType?: string | null;
  /** "Twice Daily" or "Once Daily"; only for a period in milkings. */
  milkingFrequency?: string | null;
  /** "Yes" or "No"; only for single cows. */
  extendWhpBy24Hrs?: string | null;
  /** In days. */
  meatWithholdingPeriod?: number | null;
}

/** The fields of milk withholding that are entered and changed together. */
export type MilkWithholding = Pick<
  WithheldCourse,
  'milkingWithholdingPeriod' | 'milkingWithholdingType' | 'milkingFrequency' | 'extendWhpBy24Hrs'
>;

export const doseFallbacks = [{ active: unlessRemoved, administeredDate: halfDay }] satisfies [
  Fallbacks<TreatmentDose>,
];

export const treatmentFallbacks = {
  drug: texts('name'),
  treatmentStartDate: savedHalfDay,
  lastTreatmentDate: halfDay,
  returnedToVATDate: halfDay,
  clearedDate: halfDay,
  numberOfDoses: number,
  milkingWithholdingPeriod: number,
  meatWithholdingPeriod: number,
  ...texts('otherDrugDetail'),
} satisfies Fallbacks<HerdTreatment>;
