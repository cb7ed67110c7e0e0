import { type HalfDay, type Now } from '@/core/dates/time';
import type { AnyRecord } from '@/records/feed-object-base';
import {
  beginBy,
  dosedHalfDays,
  earliestDay,
  getNextDoseLabel,
  getNextPlannedDoseDate,
  isAllDosesGiven,
  planOneMore,
} from '@/records/herd-treatments/doses';
import {
  isWithholding,
  type TreatmentDose,
  type WithheldCourse,
} from '@/records/herd-treatments/herd-treatment';
import {
  getEstimatedRTVDateMax,
  letBack,
  type ReturnDates,
  type VatTreatment,
} from '@/records/herd-treatments/return-to-vat';
import { endTreatment, isTreatedAsBefore, withholdAgain } from '@/records/herd-treatments/stages';
import { earliestEndOfTreatment, endOfTreatment } from '@/records/herd-treatments/withholding';

import type { ModalName, Question } from '@/navigation/modals';
import { askForHalfDay } from './ask-for-half-day';
import type { RecordChange } from './record-action';

type DosedCourse = AnyRecord & WithheldCourse & { status: string; treatmentDoses: TreatmentDose[] };
type Step<T, N extends ModalName> = Pick<
  RecordChange<T, N>,
  'isAlike' | 'label' | 'appliesTo' | 'asks' | 'change' | 'decline'
>;
/** Names the animals: one record or several that are treated alike. */
type Who<T> = (treatments: readonly T[]) => string;

/** The next dose, under its number or another name. */
export function nextDose<T extends DosedCourse>(
  who: Who<T>,
  nameOf: (treatment: T) => string = getNextDoseLabel,
): Step<T, 'UpsertDoseModalPage'> {
  return {
    label: ([treatment]) => `Give ${nameOf(treatment)}`,
    isAlike: (treatment, first) => treatment === first || lacksSameDose(treatment, first),
    asks: (treatments, now) => [
      'UpsertDoseModalPage',
      {
        treatmentItemName: who(treatments),
        doseButtonText: nameOf(treatments[0]),
        date: proposedDoseDate(treatments[0]),
        minDate: earliestDay(treatments[0], now),
        dosed: treatments.flatMap(dosedHalfDays),
      },
    ],
    change(treatment, { dosage }) {
      const dose = { ...dosage, externalGUID: crypto.randomUUID() };
      // If the treatment was ended or removed elsewhere, that was without knowing of this dose.
      treatment.active = true;
      treatment.treatmentDoses = [...treatment.treatmentDoses, dose];
      beginBy(treatment, dose.administeredDate);
      withholdAgain(treatment);
    },
  };
}

/** Leaves out animals that have already had this dose. */
function lacksSameDose(course: WithheldCourse, other: WithheldCourse): boolean {
  return (
    !isAllDosesGiven(course) &&
    getNextDoseLabel(course) === getNextDoseLabel(other) &&
    getNextPlannedDoseDate(course) === getNextPlannedDoseDate(other)
  );
}

/** The planned date, but not before the recorded end of treatment: the dose is an extra one then. */
function proposedDoseDate(treatment: WithheldCourse): HalfDay {
  return Math.max(getNextPlannedDoseDate(treatment), treatment.lastTreatmentDate ?? 0) as HalfDay;
}

/**
 * The end of treatment, from which on milk is withheld. After the last planned dose, "no" plans one more. `says` adds
 * to the question.
 */
export function completion<T extends WithheldCourse & { status: string }>(
  who: Who<T>,
  says: (treatment: T, now: Now, dates: ReturnDates) => Question = () => ({}),
): Step<T, 'ConfirmModalPage'> {
  return {
    label: () => 'Complete Treatment',
    appliesTo: isTreatedAsBefore,
    asks: (treatments, now, dates) => [
      'ConfirmModalPage',
      {
        modalTitle: 'TREATMENT',
        modalMessage: `Do you want to complete treatment for ${who(treatments)}?`,
        confirmText: 'Complete',
        cancelText: 'No, I want to continue treatment',
        ...says(treatments[0], now, dates),
        ...askForEnd(treatments, now),
        takesNo: treatments.every(isAllDosesGiven),
      },
      'secondary',
    ],
    change: (treatment, { timestamp }, now) => endTreatment(treatment, timestamp as HalfDay, now),
    decline: planOneMore,
  };
}

function askForEnd(treatments: readonly WithheldCourse[], now: Now): Question {
  const earliest = treatments.map((treatment) =>
    treatment.treatmentStartDate > now.time ? earliestDay(treatment, now) : earliestEndOfTreatment(treatment),
  );
  return {
    ...askForHalfDay(endOfTreatment(treatments[0]), Math.max(...earliest) as HalfDay, now),
    isPlannedDate: !isAllDosesGiven(treatments[0]),
  };
}

/**
 * The end of withholding. Proposes the date from which the milk was clear of all treatments; it can't be before the end of
 * treatment.
 */
export function release<T extends VatTreatment>(
  question: (treatments: readonly T[]) => Question,
  status?: 'Cleared',
): Pick<Step<T, 'ConfirmModalPage'>, 'appliesTo' | 'asks' | 'change'> {
  return {
    appliesTo: isWithholding,
    asks: (treatments, now, dates) => [
      'ConfirmModalPage',
      {
        ...question(treatments),
        ...askForHalfDay(
          getEstimatedRTVDateMax(treatments, dates),
          Math.max(...treatments.map((treatment) => endOfTreatment(treatment))) as HalfDay,
          now,
        ),
      },
      'secondary',
    ],
    change: (treatment, { timestamp }, now, dates) =>
      letBack(treatment, timestamp as HalfDay, now, dates, status),
  };
}
