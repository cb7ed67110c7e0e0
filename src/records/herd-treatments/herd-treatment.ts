import { type HalfDay } from '@/core/dates/time';

import { FeedObjectBase, type AnyRecord } from '../feed-object-base';
import { type Fallbacks, texts, savedHalfDay } from '../normalise';

export interface Named {
  name?: string | null;
}

/**
 * A treatment that goes from its first dose ("Treating") through "Withholding" back to the vat ("Completed"), or to
 * one of `otherOutcomes`.
 */
export class HerdTreatment extends FeedObjectBase implements AnyRecord {
  active = true;
  status = 'Treating';
  /** "Farm" or "Vet" */
  administeredBy: string | null = 'Farm';
  id: number | null = null;
  lastChanged: number | null = null;
  /** When treatment was completed; from then on milk is withheld. */
  lastTreatmentDate: HalfDay | null = null;
  returnedToVATDate: HalfDay | null = null;
  clearedDate: HalfDay | null = null;
  drug: Named = { name: null };
  declare lastUpdatedDate?: number;

  // The form that records the treatment fills in what its kind asks for.
  declare treatmentStartDate: HalfDay;
  declare numberOfDoses: number;
  /** Says which drug it was when its name is "Other". */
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

/** A dose that was given. */
export interface TreatmentDose {
  externalGUID: string;
  id?: string | null;
  /** Doses that were taken back don't count. */
  active: boolean;
  administeredDate: HalfDay;
  administeredBy?: string;
  notes?: string;
  lastChanged?: number;
  lastUpdatedUser?: number;
  lastUpdatedDate?: number;
}

/** The doses of a treatment as they were planned, and those that were given. */
export interface DoseCourse {
  /** The half-day of the first dose. */
  treatmentStartDate: HalfDay;
  numberOfDoses?: number;
  /** "12 hr", "24 hr", "48 hr" or "72 hr"; none is needed for a single dose. */
  treatmentInterval?: string | null;
  /** What is given once and for all, as at drying off, has none. */
  treatmentDoses?: readonly TreatmentDose[] | null;
}

/** A course of doses after which milk and meat are withheld. */
export interface WithheldCourse extends DoseCourse {
  status?: string;
  lastTreatmentDate?: HalfDay | null;
  milkingWithholdingPeriod?: number | null;
  /** "Milkings", "Days" or "Hours" */
  milkingWithholdingType?: string | null;
  /** "Twice Daily" or "Once Daily", for a period that counts in milkings. */
  milkingFrequency?: string | null;
  /** Only a single cow's withholding can be extended: "Yes" or "No" */
  extendWhpBy24Hrs?: string | null;
  /** In days. */
  meatWithholdingPeriod?: number | null;
}

/** How long milk is withheld, as it is entered and changed together. */
export type MilkWithholding = Pick<
  WithheldCourse,
  'milkingWithholdingPeriod' | 'milkingWithholdingType' | 'milkingFrequency' | 'extendWhpBy24Hrs'
>;

export const treatmentBlanks = {
  drug: texts('name'),
  treatmentStartDate: savedHalfDay,
  ...texts('otherDrugDetail'),
} satisfies Fallbacks<HerdTreatment>;
