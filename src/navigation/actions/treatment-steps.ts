import { type HalfDay, morningOf, type Now } from '@/core/dates/time';
import { getNextDoseLabel, getNextPlannedDoseDate } from '@/records/herd-treatments/doses';
import type { DoseCourse, WithheldCourse } from '@/records/herd-treatments/herd-treatment';
import { isTreating } from '@/records/herd-treatments/stages';
import { earliestEndOfTreatment, endOfTreatment } from '@/records/herd-treatments/withholding';

import type { Question } from '../modals';
import { askForHalfDay } from './ask-for-half-day';
import type { RecordChange } from './record-action';

type Course = DoseCourse & { status: string };

/** The next dose, for one record or for several that are treated alike. `who` names the animals. */
export function nextDose<T extends Course>(
  who: (treatments: readonly T[]) => string,
): Pick<RecordChange<T, 'UpsertDoseModalPage'>, 'label' | 'appliesTo' | 'asks' | 'change'> {
  return {
    label: ([treatment]) => `Give ${getNextDoseLabel(treatment)}`,
    appliesTo: isTreating,
    asks: (treatments, now) => [
      'UpsertDoseModalPage',
      {
        treatmentItemName: who(treatments),
        doseButtonText: getNextDoseLabel(treatments[0]),
        date: getNextPlannedDoseDate(treatments[0]),
        minDate: morningOf(Math.min(treatments[0].treatmentStartDate, now.time)),
      },
    ],
    change(treatment, { dosage }) {
      const dose = { ...dosage, externalGUID: crypto.randomUUID() };
      treatment.treatmentDoses = [...treatment.treatmentDoses, dose];
      // The first dose may come sooner than planned, and the others with it.
      const start = Math.min(treatment.treatmentStartDate, dose.administeredDate);
      treatment.treatmentStartDate = start as HalfDay;
    },
  };
}

/** The part of a question that asks when treatment ended. */
export function askForEnd(treatments: readonly WithheldCourse[], now: Now): Partial<Question> {
  const earliest = Math.max(...treatments.map(earliestEndOfTreatment)) as HalfDay;
  return askForHalfDay(endOfTreatment(treatments[0]), earliest, now);
}
