/*
 * Prepares what the detail page shows of a drench: its stage with the messages and actions that
 * fit, and two blocks of facts. Everything is worked out from the record and the current time on
 * each call, and the record itself isn't changed. The actions come from `drench-actions`, and what
 * they write decides the stage found next time.
 */
import { type FactLine } from '@/components/facts/facts.component';
import { type RecordStanding } from '@/components/record-detail/record-detail.component';
import { formatDate } from '@/core/dates/format';
import { type Moment, type Now } from '@/core/dates/time';
import { wayTo } from '@/navigation/way-to';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { isAllDosesGiven } from '@/records/herd-treatments/doses';
import { isCompleted, isTreating, isWithholding } from '@/records/herd-treatments/stages';
import {
  doseAmount,
  meatWithholdingText,
  milkingFrequencyText,
  getFormattedMilkWithholdingPeriod,
  nameOr,
} from '@/records/herd-treatments/texts';
import { getEstimatedRTVDate, isEstimatedRTVDateInFuture } from '@/records/herd-treatments/withholding';

import { completeDrench, giveDrench, returnDrenched } from './drench-actions';

/** How a mob stands on its way back to the vat, and what can be done. */
export function drenchStanding(drench: DrenchTreatment, now: Now): RecordStanding<DrenchTreatment> {
  // A completed drench gets no way to the edit page.
  return {
    heading: drench.mobName,
    stages: ['Treating', 'Withholding', 'Returned'],
    editedOn: isCompleted(drench) ? undefined : wayTo('AddDrenchPage', { treatment: drench }),
    ...progressOf(drench, now),
  };
}

function progressOf(drench: DrenchTreatment, now: Now): Partial<RecordStanding<DrenchTreatment>> {
  if (isTreating(drench)) {
    // While doses remain, the next one is the main action; after the last, a message takes its
    // place. Completing is offered in both cases, so a treatment can also be ended early.
    const next = isAllDosesGiven(drench) ? { messages: ['All Doses Given'] } : { actions: [giveDrench] };
    return { at: 0, ...next, otherActions: [completeDrench] };
  }
  if (isWithholding(drench)) {
    // Once the estimated date is no longer ahead, the return is offered instead of the messages.
    // Before that there is no action, so the mob can't be returned early from here.
    if (!isEstimatedRTVDateInFuture(drench, now)) return { at: 1, actions: [returnDrenched] };
    const period = getFormattedMilkWithholdingPeriod(drench).toLowerCase();
    const date = dateText(getEstimatedRTVDate(drench));
    return { at: 1, messages: [`Withholding for ${period}`, `Estimated Return to Vat By ${date}`] };
  }
  // Reached by a drench that is neither treating nor withholding. The three stages have the
  // indexes 0 to 2, so 3 lies past the last one.
  return { at: 3, messages: [`Returned to Vat: ${dateText(drench.returnedToVATDate ?? NaN)}`] };
}

export function drenchFacts(drench: DrenchTreatment): FactLine[] {
  const { drug, otherDrugDetail, numberOfDoses, method, administeredBy } = drench;
  // Falls back on the drug's own name if `nameOr` gives an empty text.
  return [
    { Drench: nameOr(drug, otherDrugDetail) || drug.name },
    { Doses: numberOfDoses, 'Amount per Cow': doseAmount(drench), Method: method },
    { 'Administered By': administeredBy },
  ];
}

export function withholdingFacts(drench: DrenchTreatment): FactLine[] {
  return [
    {
      'Milk Withholding Period': getFormattedMilkWithholdingPeriod(drench),
      'Milking frequency': milkingFrequencyText(drench),
    },
    { 'Meat Withholding Period': meatWithholdingText(drench) },
  ];
}

/**
 * Ends in the half of the day, as in "3 Jun 2024 AM", because treatments and returns are recorded
 * by half days.
 */
function dateText(time: Moment): string {
  return formatDate(time, 'D MMM YYYY A');
}
