/*
 * Sorts drench treatments into three tabs by their stage and turns each treatment into a row.
 * `drenchTabs` filters the list once per stage and passes the result on to that tab's function,
 * which puts it in order and builds the rows through `row`. The first two tabs also split their
 * mobs by `now` into those that can be dealt with and those that have to wait, and their badges
 * count the former.
 */
import {
  counted,
  paged,
  type RecordRow,
  type RecordTab,
  section,
  tab,
  tabOnDemand,
  withoutHeading,
} from '@/components/record-list/record-tabs';
import { formatDate } from '@/core/dates/format';
import { type Moment, type Now } from '@/core/dates/time';
import { sortedBy } from '@/core/lists/sorted-by';
import { split } from '@/core/lists/split';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { isAllDosesGiven, getNextPlannedDoseDate } from '@/records/herd-treatments/doses';
import { mobOrder } from '@/records/herd-treatments/mob';
import {
  isCompleted,
  isNextPlannedDoseDateBeyondToday,
  isTreating,
  isWithholding,
} from '@/records/herd-treatments/stages';
import { doseAmount, doseState, nameOr } from '@/records/herd-treatments/texts';
import { getEstimatedRTVDate, isEstimatedRTVDateInFuture } from '@/records/herd-treatments/withholding';

import { giveDrench, removeDrench, returnDrenched } from './drench-actions';

/** A mob's way from the first dose back to the vat, as the list shows it. */
export function drenchTabs(drenches: readonly DrenchTreatment[], now: Now): RecordTab<DrenchTreatment>[] {
  // The last tab gets a function, so the returned mobs aren't filtered and sorted until it is
  // called. The tab is named 'Completed', as in `openTab` of the page parameters, though its label
  // says 'Returned'.
  return [
    treatingTab(drenches.filter(isTreating), now),
    withholdingTab(drenches.filter(isWithholding), now),
    tabOnDemand('Completed', () => [returnedSection(drenches.filter(isCompleted))]).labelled('Returned'),
  ];
}

function treatingTab(treating: readonly DrenchTreatment[], now: Now) {
  const inOrder = sortedBy(treating, (mob) => [getNextPlannedDoseDate(mob), mob.mobName]);
  // `split` returns the matches first. So `today` takes each mob whose next dose isn't planned
  // beyond today, overdue ones included.
  const [upcoming, today] = split(inOrder, (mob) => isNextPlannedDoseDateBeyondToday(mob, now));
  // An empty amount or drug name is left out of the summary without a stray space. Once all doses
  // are given, the row stops offering another.
  const doseRow = (mob: DrenchTreatment) =>
    row(mob, {
      summary: [doseAmount(mob), nameOr(mob.drug, mob.otherDrugDetail)].filter(Boolean).join(' '),
      state: doseState(mob, now),
      after: isAllDosesGiven(mob) ? [] : [giveDrench],
    });
  return tab('Treating', section('Today', today, doseRow), counted('Upcoming', upcoming, doseRow)).badged(
    today.length,
  );
}

function withholdingTab(withheld: readonly DrenchTreatment[], now: Now) {
  const inOrder = sortedBy(withheld, (mob) => [getEstimatedRTVDate(mob), ...mobOrder(mob)]);
  const [waiting, ready] = split(inOrder, (mob) => isEstimatedRTVDateInFuture(mob, now));
  const readyRow = (mob: DrenchTreatment) =>
    row(mob, {
      summary: dateText(getEstimatedRTVDate(mob)),
      state: 'Ready to Be Returned to Vat',
      after: [returnDrenched],
    });
  const waitingRow = (mob: DrenchTreatment) =>
    row(mob, { summary: dateText(getEstimatedRTVDate(mob)), state: 'Estimated Return to Vat' });
  return tab(
    'Withholding',
    section('Ready to Be Returned', ready, readyRow),
    counted('In Withholding', waiting, waitingRow),
  ).badged(ready.length);
}

function returnedSection(returned: readonly DrenchTreatment[]) {
  // Negated times put the latest first: 2000 and 1000 become -2000 and -1000. A mob without a date
  // counts as 0 and so comes after the dated ones.
  const latestFirst = sortedBy(returned, (mob) => [-(mob.returnedToVATDate ?? 0), ...mobOrder(mob)]);
  return paged(
    withoutHeading(latestFirst, (mob) =>
      row(mob, { summary: 'Returned to Vat', state: dateText(mob.returnedToVATDate) }),
    ),
  );
}

/**
 * `before` follows the spread, so removal is offered on each row, whatever `says` contains.
 */
function row(mob: DrenchTreatment, says: Partial<RecordRow<DrenchTreatment>>): RecordRow<DrenchTreatment> {
  return { name: mob.mobName, ...says, before: [removeDrench] };
}

/**
 * A missing time is passed on as `NaN`, since 0 could be taken for a real moment.
 */
function dateText(time: Moment | null): string {
  return formatDate(time ?? NaN, 'ddd D MMM YYYY A');
}
