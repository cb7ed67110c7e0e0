/*
 * Works out what the detail page shows for a cow or a group treated together: stage, messages,
 * actions, facts and milestones. The cow who is least far along speaks for the group, so most
 * texts and the choice of actions start from her. Return dates come from all treatments of the
 * farm, and until the farm is known the standing holds just a heading and the stages. The page
 * first brings the doses up to now, then derives everything from that same group.
 */
import { type FactLine } from '@/components/facts/facts.component';
import { type Followed } from '@/components/record-detail/follow-records';
import { type RecordStanding, type ShownPage } from '@/components/record-detail/record-detail.component';
import { courseOf } from '@/features/herd-treatments/timeline';
import { formatDate } from '@/core/dates/format';
import { type Now } from '@/core/dates/time';
import { sortedBy } from '@/core/lists/sorted-by';
import { nameOr } from '@/core/texts/chosen';
import { wayTo } from '@/navigation/way-to';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { isImported } from '@/records/external-provider';
import { getNextPlannedDoseDate, isAllDosesGiven, withPassedDoses } from '@/records/herd-treatments/doses';
import { isTreating, isWithholding } from '@/records/herd-treatments/herd-treatment';
import {
  getCompletedDate,
  getFormattedCompletedStatus,
  hasOtherOutcomeStatus,
} from '@/records/herd-treatments/outcomes';
import {
  type ClearFrom,
  clearFrom,
  getAnimalIdToEstimatedRtvMap,
  type ReturnDates,
} from '@/records/herd-treatments/return-to-vat';
import { isClosed, stageOf } from '@/records/herd-treatments/stages';
import {
  doseAmount,
  getTreatmentIntervalLabel,
  meatWithholdingText,
  milkingFrequencyText,
  getFormattedMilkWithholdingPeriod,
  withholdingReason,
} from '@/features/herd-treatments/texts';
import { getEstimatedRTVDate } from '@/records/herd-treatments/withholding';

import { areas } from '@/records/herd-treatments/affected-areas';
import { getAnimalOrBirthId } from './cow';
import { diseaseText } from './texts';
import { completeTreatment, giveDose, recordOutcome, returnToVat } from './treatment-actions';

type Group = readonly AnimalTreatment[];

interface TreatmentStanding extends RecordStanding<AnimalTreatment>, ClearFrom {}

/** The steps before a cow is back in the vat, each with the sort key of the cows in it. */
const steps = [
  [isTreating, (cow: AnimalTreatment) => [Number(isAllDosesGiven(cow)), getNextPlannedDoseDate(cow)]],
  [isWithholding, (cow: AnimalTreatment) => [-getEstimatedRTVDate(cow)]],
] as const;

/**
 * The cows of a group in its earliest step, first those that lack a dose. Actions are for these cows, and the page
 * shows the status of the first one.
 */
export function leastFarAlong(group: Group): AnimalTreatment[] {
  // The order of the steps decides: with cow 7 withheld and cow 8 treating, the treating step is
  // found first and only 8 is returned.
  const step = steps.find(([isThere]) => group.some(isThere));
  // No cow is treating or withheld any more, so all of them are returned in their given order, as
  // a new array.
  if (!step) return [...group];
  const [isThere, sortKeys] = step;
  // Treating cows are sorted by whether all doses are given, then by next dose date. Withheld cows
  // have a negated date, so the latest return comes first.
  return sortedBy(group.filter(isThere), sortKeys);
}

type FollowedGroup = Followed<'animalTreatments', 'drenchTreatments' | 'dryCowTreatments'>;

export function treatmentPage(followed: FollowedGroup, readOnly: boolean): ShownPage<AnimalTreatment> {
  const { now, farm } = followed;
  // Has to come before the sorting and the standing, as both depend on which doses count as given.
  const group = followed.records.map((cow) => withPassedDoses(cow, now));
  const records = leastFarAlong(group);
  // The updated group must come after the spread, or the records as followed would be used.
  const standing = treatmentStanding({ ...followed, records: group }, readOnly);
  return {
    records,
    standing,
    facts: treatmentFacts(group),
    milestones: farm && courseOf(records[0], now, standing),
  };
}

/** The status of a group and its actions. */
export function treatmentStanding(
  { records: group, now, farm }: FollowedGroup,
  readOnly: boolean,
): TreatmentStanding {
  const [treatment] = leastFarAlong(group);
  // All lists of the farm are joined for the dates, because another treatment or a drench can
  // withhold the same cow. While the farm is undefined, the spread adds nothing.
  const standing: TreatmentStanding = {
    heading: `${group.length > 1 ? 'COWS' : 'COW'} ${group.map(getAnimalOrBirthId).join(', ')}`,
    stages: ['Treating', 'Withholding', 'Completed'],
    ...(farm && progressOf(group, getAnimalIdToEstimatedRtvMap(Object.values(farm).flat(), now), now)),
  };
  // Comes after the stage and messages are worked out, so these stay visible while the empty lists
  // replace any actions.
  if (readOnly || isImported(treatment)) return { ...standing, actions: [], otherActions: [] };
  if (!farm || group.length > 1 || isClosed(treatment)) return standing;
  // Adds to the other actions instead of replacing them: a treating cow keeps Complete Treatment
  // in front, and a withheld cow starts from an empty list.
  return {
    ...standing,
    otherActions: [...(standing.otherActions ?? []), recordOutcome],
    editedOn: wayTo('AddTreatmentPage', { treatment }),
  };
}

/**
 * Expects a group with at least one cow. The number in "at" is an index into the stages; a closed
 * group gets 3, one past the index of Completed.
 */
function progressOf(group: Group, dates: ReturnDates, now: Now): Partial<TreatmentStanding> {
  const [treatment] = leastFarAlong(group);
  // Closed cows are left out so that one who was sold doesn't keep the others from returning.
  const open = group.filter((cow) => !isClosed(cow));
  const clear = clearFrom(group, dates);
  if (isTreating(treatment)) {
    const isLastGiven = isAllDosesGiven(treatment);
    return {
      at: 0,
      messages: isLastGiven ? ['All Doses Given'] : [],
      actions: isLastGiven ? [] : [giveDose],
      otherActions: [completeTreatment],
      ...clear,
    };
  }
  if (isWithholding(treatment)) {
    // Every open cow must be ready, since the return changes them together; a single withheld one
    // leads to the estimated date below.
    if (open.every((cow) => stageOf(cow, now, dates) === 'ready to return'))
      return { at: 1, actions: [returnToVat], ...clear };
    const date = formatDate(clear.returnDate, 'D MMM YYYY A');
    return {
      at: 1,
      messages: [withholdingReason(treatment, clear.returnDate, now), `Estimated Return to Vat: ${date}`],
      ...clear,
    };
  }
  return { at: 3, messages: endMessages(treatment), ...clear };
}

function endMessages(treatment: AnimalTreatment): string[] {
  // Another outcome is told by day, as in "House cow: 4 Jun 2024", a return to the vat with its
  // half-day, as in "4 Jun 2024 PM".
  const pattern = hasOtherOutcomeStatus(treatment) ? 'D MMM YYYY' : 'D MMM YYYY A';
  const end = `${getFormattedCompletedStatus(treatment)}: ${formatDate(getCompletedDate(treatment), pattern)}`;
  return treatment.status === 'Completed' && treatment.threeTitter === 'Yes' ? [end, '3 Titter'] : [end];
}

export function treatmentFacts(group: Group): FactLine[] {
  // Needs a cow in the group, as her fields are read at once. All facts but the affected areas are
  // hers alone.
  const [treatment] = leastFarAlong(group);
  const { drug, otherDrugDetail, numberOfDoses } = treatment;
  return [
    { Disease: diseaseText(treatment) },
    { Treatment: nameOr(drug, otherDrugDetail) || drug.name || '' },
    {
      Doses: numberOfDoses,
      'Amount/Dose': doseAmount(treatment),
      'Dose Interval': numberOfDoses > 1 ? getTreatmentIntervalLabel(treatment.treatmentInterval) : 'None',
    },
    {
      'Area Affected': areasOf(group),
      Method: treatment.method ?? '',
      'Admin By': treatment.administeredBy ?? '',
    },
  ];
}

const frontFirst = ['Left Front', 'Right Front', 'Left Back', 'Right Back'];

/** All quarters that are affected in any of the cows. */
function areasOf(group: Group): string {
  const affected = new Set(group.flatMap(({ affectedAreas }) => affectedAreas));
  // Filtering the fixed list gives its order whatever the records say: Right Back and Left Front
  // in one cow, Left Front and Right Front in another, become LF,RF,RB. An area that is not in the
  // list is left out.
  const shortNames = frontFirst.filter((area) => affected.has(area)).map((area) => areas.get(area));
  return shortNames.join(',') || 'None';
}

export function withholdingFacts(treatment: AnimalTreatment): FactLine[] {
  const milk = getFormattedMilkWithholdingPeriod(treatment);
  // Anything but Yes, also a missing value, reads as No; without a milk period the line gets
  // undefined instead.
  const extension = treatment.extendWhpBy24Hrs === 'Yes' ? 'Yes' : 'No';
  return [
    { 'Milk Withholding Period': milk, 'Milking Frequency': milkingFrequencyText(treatment) },
    { 'Extend Milk WHP by 24 Hours': milk === 'None' ? undefined : extension },
    { 'Meat Withholding Period': meatWithholdingText(treatment) },
  ];
}
