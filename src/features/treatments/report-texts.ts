import { formatDate } from '@/core/dates/format';
import { type Day, type Moment } from '@/core/dates/time';
import { type AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { endText, hasOtherOutcome } from '@/records/herd-treatments/outcomes';
import { doseAmount } from '@/records/herd-treatments/texts';
import { endOfTreatment, estimatedReturn } from '@/records/herd-treatments/withholding';

import { areasText } from './areas';
import { daysOutOfVatIn } from './out-of-vat';
import { drugText } from './texts';

/** "Mon 3 Jun AM - Wed 5 Jun AM Est.", "Sold: Wed 5 Jun" */
export function treatmentSpan(treatment: AnimalTreatment): string {
  if (hasOtherOutcome(treatment)) return `${endText(treatment)}: ${dayText(treatment.otherOutcomeDate)}`;
  const estimated = treatment.lastTreatmentDate ? '' : ' Est.';
  return `${halfDayText(treatment.treatmentStartDate)} - ${halfDayText(endOfTreatment(treatment))}${estimated}`;
}

export function outOfVatSpan(treatment: AnimalTreatment): string {
  return `${halfDayText(treatment.treatmentStartDate)} - ${halfDayText(estimatedReturn(treatment))}`;
}

/** "Est. Days Out of Vat (Jun): 2.5" */
export function outOfVatText(month: Day, treatment: AnimalTreatment): string {
  return `Est. Days Out of Vat (${formatDate(month, 'MMM')}): ${daysOutOfVatIn(month, treatment)}`;
}

/** "3 × 10 ml Orbacef" */
export function courseText(treatment: AnimalTreatment): string {
  const dose = [doseAmount(treatment), drugText(treatment)].filter(Boolean).join(' ');
  return `${treatment.numberOfDoses} × ${dose}`;
}

/** Two lines, so that four quarters fit into a narrow column: ["LF, LB", "RF"] */
export function areaLines({ affectedAreas = [] }: Partial<AnimalTreatment>): [string, string] {
  return [areasText(affectedAreas.slice(0, 2)), areasText(affectedAreas.slice(2, 4))];
}

/** A sick animal that was treated goes by the day on which its treatment began. */
export function outcomeDay(record: SickAndDiseasedRecord | AnimalTreatment): string {
  const isTreated = record.outcome === 'Treatment Added' && 'treatmentStartDate' in record;
  return dayText(isTreated ? record.treatmentStartDate : record.outcomeDate);
}

function dayText(time: Moment | null | undefined): string {
  return time ? formatDate(time, 'ddd D MMM') : '';
}

function halfDayText(time: Moment): string {
  return formatDate(time, 'ddd D MMM A');
}
