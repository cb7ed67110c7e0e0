import { type Now } from '@/core/dates/time';

import { isAllDosesGiven, nextPlannedDose } from './doses';
import { type DoseCourse, type WithheldCourse } from './herd-treatment';
import { hasOtherOutcome } from './outcomes';
import { meatClearBy } from './withholding';

interface Staged {
  status: string;
}

export function isTreating({ status }: Staged): boolean {
  return status === 'Treating';
}

export function isWithholding({ status }: Staged): boolean {
  return status === 'Withholding';
}

export function isCompleted(treatment: Staged): boolean {
  return treatment.status === 'Completed' || hasOtherOutcome(treatment);
}

/** Late doses included. */
export function isDueToday(treatment: Staged & DoseCourse, now: Now): boolean {
  return isTreating(treatment) && nextPlannedDose(treatment) < now.tomorrow;
}

/** Something can be done for her in this half-day: a dose given, or the treatment completed. */
export function isDueNow(treatment: Staged & DoseCourse, now: Now): boolean {
  return isTreating(treatment) && (isAllDosesGiven(treatment) || nextPlannedDose(treatment) <= now.halfDay);
}

export function isMeatWithheld(treatment: WithheldCourse, now: Now): boolean {
  return meatClearBy(treatment) > now.time;
}
