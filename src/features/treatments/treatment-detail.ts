import { type FactLine } from '@/components/facts/facts.component';
import { type Followed } from '@/components/record-detail/follow-records';
import { type RecordStanding } from '@/components/record-detail/record-detail.component';
import { formatDate } from '@/core/dates/format';
import { type HalfDay, type Now } from '@/core/dates/time';
import { type RecordAction } from '@/navigation/actions/record-action';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { isImported } from '@/records/external-provider';
import { isAllDosesGiven } from '@/records/herd-treatments/doses';
import { endDate, endText, hasOtherOutcome } from '@/records/herd-treatments/outcomes';
import {
  intervalText,
  meatWithholdingText,
  milkingFrequencyText,
  milkWithholdingText,
} from '@/records/herd-treatments/texts';
import { estimatedReturn } from '@/records/herd-treatments/withholding';

import { cowName } from './cow';
import { isClear, returnDates, returnOf } from './return-to-vat';
import { isCompleted, isTreating, isWithholding } from './stages';
import { doseAmount } from './texts';
import { completeTreatment, giveDose, recordOutcome, returnToVat } from './treatment-actions';

type Group = readonly AnimalTreatment[];

export interface TreatmentStanding extends RecordStanding<AnimalTreatment> {
  /** What can be done besides the next step. */
  readonly otherActions: readonly RecordAction<AnimalTreatment>[];
  readonly isEditable: boolean;
  /** When the last of the cows is clear of all her treatments. */
  readonly returnDate?: HalfDay;
}

/** How cows that were treated alike stand, and what can be done for them. The first one speaks for all. */
export function treatmentStanding(
  { records: group, farm }: Followed<Group>,
  readOnly: boolean,
): TreatmentStanding {
  const nothing = {
    heading: `${group.length > 1 ? 'COWS' : 'COW'} ${group.map(cowName).join(', ')}`,
    stages: ['Treating', 'Withholding', 'Completed'],
    actions: [],
    otherActions: [],
    isEditable: false,
  };
  if (!farm) return nothing;
  const standing = { ...nothing, ...progressOf(group, farm.records, farm.now) };
  if (readOnly || isImported(group[0])) return { ...standing, actions: [], otherActions: [] };
  if (group.length > 1 || isCompleted(group[0])) return standing;
  return { ...standing, otherActions: [...standing.otherActions, recordOutcome], isEditable: true };
}

function progressOf(group: Group, treatments: Group, now: Now): Partial<TreatmentStanding> {
  const [treatment] = group;
  const dates = returnDates(treatments);
  const returnDate = returnOf(group, dates);
  if (isTreating(treatment)) {
    const isLastGiven = isAllDosesGiven(treatment);
    return {
      at: 0,
      messages: isLastGiven ? ['All Doses Given'] : [],
      actions: isLastGiven ? [] : [giveDose],
      otherActions: [completeTreatment],
      returnDate,
    };
  }
  if (isWithholding(treatment)) {
    if (isClear(group, dates, now)) return { at: 1, actions: [returnToVat(dates)], returnDate };
    const isAlone = returnDate === estimatedReturn(treatment);
    const reason = isAlone ? milkWithholdingText(treatment).toLowerCase() : 'Multiple Treatments';
    const date = formatDate(returnDate ?? NaN, 'D MMM YYYY A');
    return {
      at: 1,
      messages: [`Withholding for ${reason}`, `Estimated Return to Vat: ${date}`],
      returnDate,
    };
  }
  return isCompleted(treatment) ? { at: 3, messages: endMessages(treatment) } : {};
}

function endMessages(treatment: AnimalTreatment): string[] {
  const pattern = hasOtherOutcome(treatment) ? 'D MMM YYYY' : 'D MMM YYYY A';
  const end = `${endText(treatment)}: ${formatDate(endDate(treatment) ?? NaN, pattern)}`;
  return treatment.status === 'Completed' && treatment.threeTitter === 'Yes' ? [end, '3 Titter'] : [end];
}

export function treatmentFacts(group: Group): FactLine[] {
  const [treatment] = group;
  const { disease, otherDiseaseDetail, drug, otherDrugDetail, numberOfDoses } = treatment;
  return [
    { Disease: disease?.name === 'Other' ? otherDiseaseDetail || 'Other' : (disease?.name ?? '') },
    { Treatment: drug?.name === 'Other' ? otherDrugDetail || 'Other' : (drug?.name ?? '') },
    {
      Doses: numberOfDoses,
      'Amount/Dose': doseAmount(treatment),
      'Dose Interval': numberOfDoses > 1 ? intervalText(treatment.treatmentInterval) : 'None',
    },
    {
      'Area Affected': areasText(group),
      Method: treatment.method ?? '',
      'Admin By': treatment.administeredBy ?? '',
    },
  ];
}

const quarters = [
  ['Left Front', 'LF'],
  ['Right Front', 'RF'],
  ['Left Back', 'LB'],
  ['Right Back', 'RB'],
];

function areasText(group: Group): string {
  const areas = new Set(group.flatMap(({ affectedAreas }) => affectedAreas));
  const affected = quarters.filter(([area]) => areas.has(area)).map(([, short]) => short);
  return affected.join(',') || 'None';
}

export function withholdingFacts(treatment: AnimalTreatment): FactLine[] {
  const milk = milkWithholdingText(treatment);
  const extension = treatment.extendWhpBy24Hrs === 'Yes' ? 'Yes' : 'No';
  return [
    { 'Milk Withholding Period': milk, 'Milking Frequency': milkingFrequencyText(treatment) },
    { 'Extend Milk WHP by 24 Hours': milk === 'None' ? undefined : extension },
    { 'Meat Withholding Period': meatWithholdingText(treatment) },
  ];
}
