import type { ServerRecord } from '../record-kinds.ts';
import type { Calendar } from './calendar.ts';
import { guidOf } from './chance.ts';
import type { Drug } from './drugs.ts';
import type { User } from './sample.ts';

const hour = 3_600_000;
const halfDaysBetweenDoses = { '12 hr': 1, '24 hr': 2, '48 hr': 4, '72 hr': 6 };

/** When a treatment began, and how far it was recorded. Times are half-days from now. */
export interface Course {
  started: number;
  /** Nothing was recorded since this many half-days: doses are overdue, animals wait to go back to the vat. */
  behind?: number;
  /** All doses are given, but the treatment isn't marked as complete. */
  open?: boolean;
  /** Written down with the first dose. */
  remark?: string;
}

/** The dates, doses and status that a treatment has now if it was given as planned. */
export function courseSoFar(
  { halfDay }: Calendar,
  { started, behind = 0, open, remark }: Course,
  drug: Drug,
  name: string,
  user: User,
): ServerRecord {
  const interval = drug.interval ? halfDaysBetweenDoses[drug.interval] : 0;
  const planned = Array.from({ length: drug.doses }, (_, index) => started + index * interval);
  const given = planned.filter((dose) => dose < -behind);
  const last = planned[drug.doses - 1];
  const isComplete = !open && given.length === drug.doses;
  const clear = last + withholdingHalfDays(drug);
  const isReturned = isComplete && clear < -behind;
  const recorded = isReturned ? clear : (given.at(-1) ?? Math.min(started, 0));
  const recordedAt = (when: number) => Math.min(halfDay(0), halfDay(when) + 7 * hour);

  return {
    status: isReturned ? 'Completed' : isComplete ? 'Withholding' : 'Treating',
    treatmentStartDate: halfDay(started),
    treatmentDoses: given.map((dose, index) => ({
      externalGUID: guidOf(`${name} dose ${index}`),
      active: true,
      administeredBy: user.name,
      administeredDate: halfDay(dose),
      ...(index === 0 && remark && { notes: remark }),
      lastChanged: recordedAt(dose),
      lastUpdatedUser: user.id,
      lastUpdatedDate: recordedAt(dose),
    })),
    lastTreatmentDate: isComplete ? halfDay(last) : null,
    returnedToVATDate: isReturned ? halfDay(clear) : null,
    clearedDate: null,
    lastUpdatedUser: user.id,
    lastUpdatedDate: recordedAt(recorded),
  };
}

/** What the treatment form would have filled in for this drug. */
export function planOf(drug: Drug): ServerRecord {
  return {
    ...dosesOf(drug),
    milkingWithholdingPeriod: drug.milk[0],
    milkingWithholdingType: drug.milk[1],
    milkingFrequency: 'Twice Daily',
    meatWithholdingPeriod: drug.meatDays,
  };
}

export function dosesOf({ name, dose, method, doses, interval }: Drug): ServerRecord {
  return {
    drug: { name },
    amountPerDose: dose[0],
    treatmentAmountType: dose[1],
    method,
    numberOfDoses: doses,
    treatmentInterval: interval,
  };
}

function withholdingHalfDays({ milk: [period, type] }: Drug): number {
  if (!period) return 0;
  return 1 + (type === 'Days' ? 2 * period : type === 'Hours' ? Math.ceil(period / 12) : period);
}
