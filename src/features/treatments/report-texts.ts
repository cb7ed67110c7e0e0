import { formatDate } from '@/core/dates/format';
import { type Day, type Moment } from '@/core/dates/time';
import { type AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { getFormattedCompletedStatus, hasOtherOutcomeStatus } from '@/records/herd-treatments/outcomes';
import { doseAmount } from '@/features/herd-treatments/texts';
import { endOfTreatment, getEstimatedRTVDate, recordedEnd } from '@/records/herd-treatments/withholding';

import { areasText } from '@/records/herd-treatments/affected-areas';
import { getDaysOutOfVatForMonth } from './out-of-vat';
import { drugText } from './texts';

/** "Mon 3 Jun AM - Wed 5 Jun AM Est.", "Sold: Wed 5 Jun" */
export function getFormattedTreatmentDateSpan(treatment: AnimalTreatment): string {
  if (hasOtherOutcomeStatus(treatment))
    return `${getFormattedCompletedStatus(treatment)}: ${formatDate(treatment.otherOutcomeDate, 'ddd D MMM')}`;
  const estimated = recordedEnd(treatment) ? '' : ' Est.';
  return `${span(treatment.treatmentStartDate, endOfTreatment(treatment))}${estimated}`;
}

export function getFormattedEstDaysOutOfVatDateSpan(treatment: AnimalTreatment): string {
  return span(treatment.treatmentStartDate, getEstimatedRTVDate(treatment));
}

/** "Est. Days Out of Vat (Jun): 2.5" */
export function getFormattedEstDaysOutOfVatForMonth(treatment: AnimalTreatment, month: Day): string {
  return `Est. Days Out of Vat (${formatDate(month, 'MMM')}): ${getDaysOutOfVatForMonth(treatment, month)}`;
}

/** "3 × 10 ml Orbacef" */
export function getFormattedDoseDescription(treatment: AnimalTreatment): string {
  const { numberOfDoses } = treatment;
  const doses = numberOfDoses ? `${numberOfDoses} ×` : '';
  return [doses, doseAmount(treatment), drugText(treatment)].filter(Boolean).join(' ');
}

type Affected = Pick<AnimalTreatment, 'affectedAreas'>;

/** Four quarters take two lines in a narrow column: "LF, LB" and "RF". */
export function getFormattedAreasAffectedFirstLine({ affectedAreas }: Affected): string {
  return areasText(affectedAreas.slice(0, 2));
}

export function getFormattedAreasAffectedSecondLine({ affectedAreas }: Affected): string {
  return areasText(affectedAreas.slice(2, 4));
}

export function formatObservedDate({ observedDate }: SickAndDiseasedRecord): string {
  return formatDate(observedDate, 'ddd D MMM');
}

/** For a sick animal that was treated: the start of treatment. */
export function formatOutcomeDate(record: SickAndDiseasedRecord | AnimalTreatment): string {
  const isTreated = record.outcome === 'Treatment Added' && 'treatmentStartDate' in record;
  return formatDate(isTreated ? record.treatmentStartDate : record.outcomeDate, 'ddd D MMM');
}

function span(...dates: Moment[]): string {
  return dates.map((date) => formatDate(date, 'ddd D MMM A')).join(' - ');
}
