/*
 * Sorts the treatments of cows into three tabs: treating, withholding and completed. One map of
 * return dates, made from all kinds of treatment, is shared by the tabs, so that a cow's other
 * records count in each of them. Every tab picks its records, orders them and turns them into rows
 * through one common function, which also decides what may be done with imported records.
 */
import {
  counted,
  dueTab,
  paged,
  type RecordRow,
  type RecordSection,
  type RecordTab,
  section,
  tab,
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
import { isAllDosesGiven, getNextPlannedDoseDate, withPassedDoses } from '@/records/herd-treatments/doses';
import { isTreating, isWithholding } from '@/records/herd-treatments/herd-treatment';
import {
  getCompletedDate,
  getFormattedCompletedStatus,
  hasOtherOutcomeStatus,
} from '@/records/herd-treatments/outcomes';
import {
  getAnimalIdToEstimatedRtvMap,
  getEstimatedRTVDateMax,
  type ReturnDates,
  withheldUntil,
} from '@/records/herd-treatments/return-to-vat';
import { inStage, isClosed, type Stage, stageOf } from '@/records/herd-treatments/stages';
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
  // Built before the records are divided: a withheld cow may have an open treatment that belongs
  // to another tab, and the records of mobs count here without getting rows.
  const dates = getAnimalIdToEstimatedRtvMap([...treatments, ...ofMobs.flat()], now);
  // Closed records are sorted and laid out inside a callback, so that work waits until the
  // Completed tab asks for it.
  return [
    treatingTab(
      treatments.filter(isTreating).map((cow) => withPassedDoses(cow, now)),
      dates,
      now,
    ),
    withholdingTab(treatments.filter(isWithholding), dates, now),
    tabOnDemand('Completed', () => closedSections(treatments.filter(isClosed), dates, now)),
  ];
}

function treatingTab(treating: readonly Treatment[], dates: ReturnDates, now: Now) {
  // The date goes first, which puts late doses on top; cow order settles equal dates.
  const inOrder = sortedBy(treating, (cow) => [getNextPlannedDoseDate(cow), ...cowOrder(cow)]);
  const those = (...stages: Stage[]) => inStage(...stages)(inOrder, now, dates);
  const treatingRow = (cow: Treatment) =>
    row(cow, {
      summary: doseText(cow),
      state: doseState(cow, now),
      after: isAllDosesGiven(cow) ? [] : [giveDose, completeTreatment],
    });
  // The badge leaves out doses that are due later today, so it can be lower than the number of
  // rows under Today.
  return tab(
    'Treating',
    section('Today', those('due now', 'due later today', 'to complete'), treatingRow),
    counted('Upcoming', those('upcoming', 'to complete elsewhere'), treatingRow),
  ).badged(those('due now', 'to complete').length);
}

function withholdingTab(withheld: readonly Treatment[], dates: ReturnDates, now: Now) {
  // The latest date over all her treatments, not just this record. A cow without a date gets 0 and
  // so sorts first.
  const returnDate = (cow: Treatment) => getEstimatedRTVDateMax([cow], dates) ?? 0;
  const inOrder = sortedBy(withheld, (cow) => [returnDate(cow), ...cowOrder(cow)]);
  // The test is true for cows who must wait, and these go to the second section; the others are
  // ready and get the return action.
  return dueTab(
    'Withholding',
    ['Ready to Be Returned', 'In Withholding'],
    inOrder,
    (cow) => stageOf(cow, now, dates) === 'withheld',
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

function closedSections(
  closed: readonly Treatment[],
  dates: ReturnDates,
  now: Now,
): RecordSection<Treatment>[] {
  // A cow whose meat is withheld until exactly now counts as cleared.
  const [withheld, cleared] = split(closed, (cow) => withheldUntil(cow, dates, 'meat') > now.time);
  // Negated to put the latest first; a record without an end date counts as 0 and ends up last.
  const latestFirst = sortedBy(cleared, (cow) => [-(getCompletedDate(cow) ?? 0), ...cowOrder(cow)]);
  return [
    section('In Meat Withholding', sortedBy(withheld, cowOrder), closedRow),
    paged(section('Cleared', latestFirst, closedRow)),
  ];
}

function closedRow(cow: Treatment): RecordRow<Treatment> {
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
  // The empty list must follow the texts to replace the actions they bring, and removal is left
  // out as well, so an imported record can't be changed from its row.
  if (isImported(cow)) return { ...who, ...texts, after: [], mark: 'IMPORTED' };
  return { ...who, ...texts, before: [removeTreatment] };
}
