import { type HalfDay } from '@/core/dates/time';
import { askForHalfDay } from '@/actions/ask-for-half-day';
import { type RecordChange } from '@/actions/record-action';
import { type Question } from '@/navigation/modals';
import { type MobTreatment } from '@/records/herd-treatments/mob';
import { getEstimatedRTVDateMax, type ReturnDates } from '@/records/herd-treatments/return-to-vat';
import { isWithheldAsBefore } from '@/records/herd-treatments/stages';
import { endOfTreatment } from '@/records/herd-treatments/withholding';

type Counted = `${'Drench' | 'DryCowTreatment' | 'Vaccine'}${'Update' | 'Removed'}`;

/** Analytics events of an action on a mob. */
export function countsOf<Name extends Counted>(name: Name) {
  return { asked: [`${name}Started`], confirmed: [`${name}Updated`], declined: [`${name}Cancel`] } as const;
}

/** For questions. */
export function quotedName<T extends MobTreatment>([{ mobName }]: readonly T[]): string {
  return `"${mobName}"`;
}

/** Ends withholding. Proposes the date from which the milk was clear; it can't be before the end of treatment. */
export function release<T extends MobTreatment>(
  dates: ReturnDates,
  question: (mob: T) => Question,
  change: (mob: T, date: HalfDay) => void,
): Pick<RecordChange<T, 'ConfirmModalPage'>, 'appliesTo' | 'asks' | 'change'> {
  return {
    appliesTo: isWithheldAsBefore,
    asks: ([mob], now) => [
      'ConfirmModalPage',
      { ...question(mob), ...askForHalfDay(getEstimatedRTVDateMax([mob], dates), endOfTreatment(mob), now) },
      'secondary',
    ],
    change: (mob, { timestamp }) => change(mob, timestamp as HalfDay),
  };
}

export function markReturned(mob: MobTreatment, date: HalfDay): void {
  mob.returnedToVATDate = date;
  mob.status = 'Completed';
}
