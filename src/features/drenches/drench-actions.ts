/*
 * Defines the steps a user can take with a drenched mob, from giving a dose to returning it to the
 * vat or removing the record. A drench moves from treating to 'Withholding' and then to
 * 'Completed', and completing it does both at once if no milk has to be withheld. In the changes,
 * `appliesTo` decides when a step is open, `asks` prepares the dialog and `change` writes the
 * answer into the drench.
 */
import { type HalfDay } from '@/core/dates/time';
import { askForHalfDay } from '@/navigation/actions/ask-for-half-day';
import { type RecordChange } from '@/navigation/actions/record-action';
import { removal } from '@/navigation/actions/removal';
import { askForEnd, nextDose } from '@/navigation/actions/treatment-steps';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { isAllDosesGiven, planOneMore } from '@/records/herd-treatments/doses';
import { isTreating, isWithholding } from '@/records/herd-treatments/stages';
import { endOfTreatment, endTreatment, getEstimatedRTVDate } from '@/records/herd-treatments/withholding';

import { drenches } from './drenches';

const ofDrenches = { of: drenches, saves: 'alone' } as const;

/**
 * Shared by completing and returning, which are therefore counted under the same names.
 */
const countedAsUpdate: RecordChange<DrenchTreatment>['counts'] = {
  asked: ['DrenchUpdateStarted'],
  confirmed: ['DrenchUpdateUpdated'],
  declined: ['DrenchUpdateCancel'],
};

/** A mob whose milk needn't be withheld goes back to the vat at once. */
export const completeDrench: RecordChange<DrenchTreatment, 'ConfirmModalPage'> = {
  ...ofDrenches,
  label: () => 'Complete Treatment',
  appliesTo: isTreating,
  // The wording depends on the same test as the last line of `change`. Keep the two in step, or
  // the dialog promises a return to the vat that doesn't happen, or hides one that does. A period
  // of 0 counts as none.
  asks: ([drench], now) => {
    const what = `Do you want to complete treatment for "${drench.mobName}"`;
    const texts = drench.milkingWithholdingPeriod
      ? { modalTitle: 'TREATMENT', modalMessage: `${what}?`, confirmText: 'Complete' }
      : {
          modalTitle: 'COMPLETE & RETURN',
          modalMessage: `${what} and return to the vat?`,
          confirmText: 'Complete & Return',
        };
    const cancelText = 'No, I want to continue treatment';
    return ['ConfirmModalPage', { ...texts, cancelText, ...askForEnd([drench], now) }, 'secondary'];
  },
  change(drench, { timestamp }) {
    endTreatment(drench, timestamp as HalfDay);
    drench.status = 'Withholding';
    // Has to come last, since it replaces the 'Withholding' set just above with 'Completed'. The
    // mob then counts as returned on the date of its last treatment.
    if (!drench.milkingWithholdingPeriod) returnToVat(drench, drench.lastTreatmentDate!);
  },
  counts: countedAsUpdate,
};

/** Asked when the last planned dose was given: who says no goes on with one more. */
const completeOrGoOn: typeof completeDrench = {
  ...completeDrench,
  decline: planOneMore,
  counts: { ...countedAsUpdate, declined: ['DrenchUpdateUpdated', 'DrenchUpdateCancel'] },
};

export const giveDrench: RecordChange<DrenchTreatment, 'UpsertDoseModalPage'> = {
  ...ofDrenches,
  ...nextDose(([drench]) => drench.mobName),
  // While doses remain, nothing follows. Once all are given, the user is asked at once whether to
  // complete the treatment or to plan one more dose.
  next: ([drench]) => (isAllDosesGiven(drench) ? completeOrGoOn : undefined),
  counts: { confirmed: ['AddDrenchDoseCompleted'], declined: ['AddDrenchDoseCancel'] },
};

export const returnDrenched: RecordChange<DrenchTreatment, 'ConfirmModalPage'> = {
  ...ofDrenches,
  label: () => 'Return to Vat',
  appliesTo: isWithholding,
  asks: ([drench], now) => [
    'ConfirmModalPage',
    {
      modalTitle: 'RETURN TO VAT',
      modalMessage: `Do you wish to return "${drench.mobName}" to the vat?`,
      confirmText: 'Return',
      cancelText: 'No, I want to continue withholding',
      ...askForHalfDay(getEstimatedRTVDate(drench), endOfTreatment(drench), now),
    },
    'secondary',
  ],
  // Here the user picks the half day of the return, unlike in `completeDrench`, where it is the
  // last treatment date.
  change: (drench, { timestamp }) => returnToVat(drench, timestamp as HalfDay),
  counts: countedAsUpdate,
};

export const removeDrench = removal<DrenchTreatment>(
  {
    of: drenches,
    counts: {
      asked: ['DrenchRemovedStarted'],
      confirmed: ['DrenchRemovedUpdated'],
      declined: ['DrenchRemovedCancel'],
    },
  },
  ({ mobName }) => ({
    modalMessage: `Are you sure you want to remove treatment for "${mobName}"?`,
    cancelText: 'No, I want treatment to remain',
  }),
);

/**
 * Both ways back to the vat end here, so that the date and the status change together. The detail
 * page relies on this when it prints the return date of a completed drench.
 */
function returnToVat(drench: DrenchTreatment, date: HalfDay) {
  drench.returnedToVATDate = date;
  drench.status = 'Completed';
}
