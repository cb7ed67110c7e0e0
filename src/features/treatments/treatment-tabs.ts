import {
  dueTab,
  paged,
  type RecordRow,
  type RecordSection,
  type RecordTab,
  section,
  tabOnDemand,
} from '@/components/record-list/record-tabs';
import { formatDate } from '@/core/dates/format';
import { type Now } from '@/core/dates/time';
import { sortedBy } from '@/core/lists/sorted-by';
import { split } from '@/core/lists/split';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';
import { isImported } from '@/records/external-provider';
import { isAllDosesGiven, getNextPlannedDoseDate } from '@/records/herd-treatments/doses';
import {
  getCompletedDate,
  getFormattedCompletedStatus,
  hasOtherOutcomeStatus,
} from '@/records/herd-treatments/outcomes';
import {
  getAnimalIdToEstimatedRtvMap,
  getEstimatedRTVDateMax,
  isEstimatedRTVDateMaxInFuture,
  type ReturnDates,
} from '@/records/herd-treatments/return-to-vat';
import {
  isCompleted,
  isTreatingAndReady,
  isNextPlannedDoseDateBeyondToday,
  isMeatWithholdingClearByDateInFuture,
  isTreating,
  isWithholding,
  withPassedDoses,
} from '@/records/herd-treatments/stages';
import { doseState, withheldText } from '@/features/herd-treatments/texts';

import { cowOrder, getFormattedShortCowId } from './cow';
import { removeTreatment } from './removal';
import { getFormattedDiseaseName, doseText } from './texts';
import { completeTreatment, giveDose, recordOutcomeFromList, returnToVat } from './treatment-actions';

type Treatment = AnimalTreatment;

export function treatmentTabs(
  [treatments, ...ofMobs]: readonly [Treatment[], DrenchTreatment[], DryCowTreatment[]],
  now: Now,
): RecordTab<Treatment>[] {
  const dates = getAnimalIdToEstimatedRtvMap([...treatments, ...ofMobs.flat()], now);
  return [
    treatingTab(
      treatments.filter(isTreating).map((cow) => withPassedDoses(cow, now)),
      now,
    ),
    withholdingTab(treatments.filter(isWithholding), dates, now),
    tabOnDemand('Completed', () => endedSections(treatments.filter(isCompleted), now)),
  ];
}

function treatingTab(treating: readonly Treatment[], now: Now) {
  const inOrder = sortedBy(treating, (cow) => [getNextPlannedDoseDate(cow), ...cowOrder(cow)]);
  return dueTab(
    'Treating',
    ['Today', 'Upcoming'],
    inOrder,
    (cow) => isNextPlannedDoseDateBeyondToday(cow, now),
    (cow) =>
      row(cow, {
        summary: doseText(cow),
        state: doseState(cow, now),
        after: isAllDosesGiven(cow) ? [] : [giveDose, completeTreatment],
      }),
  ).badged(treating.filter((cow) => isTreatingAndReady(cow, now)).length);
}

function withholdingTab(withheld: readonly Treatment[], dates: ReturnDates, now: Now) {
  const returnDate = (cow: Treatment) => getEstimatedRTVDateMax([cow], dates) ?? 0;
  const inOrder = sortedBy(withheld, (cow) => [returnDate(cow), ...cowOrder(cow)]);
  return dueTab(
    'Withholding',
    ['Ready to Be Returned', 'In Withholding'],
    inOrder,
    (cow) => isEstimatedRTVDateMaxInFuture([cow], dates, now),
    (cow, isReady) =>
      row(cow, {
        summary: withheldText(
          isReady ? 'Ready to Be Returned to Vat' : 'Estimated Return to Vat',
          formatDate(returnDate(cow), 'ddd D MMM YYYY A'),
        ),
        after: isReady ? [returnToVat, recordOutcomeFromList] : [recordOutcomeFromList],
      }),
  );
}

function endedSections(ended: readonly Treatment[], now: Now): RecordSection<Treatment>[] {
  const [withheld, cleared] = split(ended, (cow) => isMeatWithholdingClearByDateInFuture(cow, now));
  const latestFirst = sortedBy(cleared, (cow) => [-(getCompletedDate(cow) ?? 0), ...cowOrder(cow)]);
  return [
    section('In Meat Withholding', sortedBy(withheld, cowOrder), endedRow),
    paged(section('Cleared', latestFirst, endedRow)),
  ];
}

function endedRow(cow: Treatment): RecordRow<Treatment> {
  return row(cow, {
    summary: getFormattedCompletedStatus(cow) + (cow.threeTitter === 'Yes' ? ', 3 Titter' : ''),
    state: formatDate(
      getCompletedDate(cow),
      hasOtherOutcomeStatus(cow) ? 'ddd D MMM YYYY' : 'ddd D MMM YYYY A',
    ),
  });
}

function row(cow: Treatment, texts: Partial<RecordRow<Treatment>>): RecordRow<Treatment> {
  const who = { name: getFormattedShortCowId(cow), detail: getFormattedDiseaseName(cow) };
  if (isImported(cow)) return { ...who, ...texts, after: [], mark: 'IMPORTED' };
  return { ...who, ...texts, before: [removeTreatment] };
}
