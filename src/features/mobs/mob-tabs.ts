/*
 * Sorts a farm's mobs into the tabs of a list: treating, withholding, and closed or returned. Each
 * function picks its own mobs by their state, so callers can pass the same unfiltered list to
 * each. Mobs are sorted by date first, then by the keys of `order`, and `row` turns each into what
 * the list shows.
 */
import { type RecordAction } from '@/actions/record-action';
import {
  dueTab,
  paged,
  type RecordRow,
  type RecordTab,
  tabOnDemand,
  withoutHeading,
} from '@/components/record-list/record-tabs';
import { type HalfDay, type Moment, type Now } from '@/core/dates/time';
import { type SortKey, sortedBy } from '@/core/lists/sorted-by';
import { getNextPlannedDoseDate } from '@/records/herd-treatments/doses';
import { isTreating, isWithholding } from '@/records/herd-treatments/herd-treatment';
import { mobOrder, type MobTreatment } from '@/records/herd-treatments/mob';
import { getEstimatedRTVDateMax, type ReturnDates } from '@/records/herd-treatments/return-to-vat';
import { isClosed, stageOf } from '@/records/herd-treatments/stages';

import { listedDate } from './mob-texts';

/** Sorts mobs with the same date. */
type Order<T> = (mob: T) => readonly SortKey[];

export const byName: Order<MobTreatment> = ({ mobName }) => [mobName];

export function treatingTab<T extends MobTreatment>(
  mobs: readonly T[],
  dates: ReturnDates,
  now: Now,
  order: Order<T>,
  row: (mob: T) => RecordRow<T>,
): RecordTab<T> {
  // Mobs at the stage 'upcoming' go under the second heading; the others, overdue ones included,
  // go under 'Today'.
  return dueTab(
    'Treating',
    ['Today', 'Upcoming'],
    sortedBy(mobs.filter(isTreating), (mob) => [getNextPlannedDoseDate(mob), ...order(mob)]),
    (mob) => stageOf(mob, now, dates) === 'upcoming',
    row,
  );
}

export function withholdingTab<T extends MobTreatment>(
  mobs: readonly T[],
  dates: ReturnDates,
  now: Now,
  headings: readonly [ready: string, waiting: string],
  order: Order<T>,
  row: (mob: T, returnDate: HalfDay | undefined, isReady: boolean) => RecordRow<T>,
): RecordTab<T> {
  // Used for both sorting and the row, so that the order always agrees with the date shown.
  const returnDate = (mob: T) => getEstimatedRTVDateMax([mob], dates);
  // A mob without a return date counts as 0 and so comes before the dated ones.
  return dueTab(
    'Withholding',
    headings,
    sortedBy(mobs.filter(isWithholding), (mob) => [returnDate(mob) ?? 0, ...order(mob)]),
    (mob) => stageOf(mob, now, dates) === 'withheld',
    (mob, isReady) => row(mob, returnDate(mob), isReady),
  );
}

/** Latest first. */
export function closedTab<T extends MobTreatment>(
  mobs: readonly T[],
  name: string,
  date: (mob: T) => Moment | null,
  order: Order<T>,
  row: (mob: T) => RecordRow<T>,
): RecordTab<T> {
  // The minus turns the ascending sort into latest first: dates 100 and 200 become -100 and -200,
  // so 200 leads. Mobs with the same date still follow `order` upwards, and those without a date
  // come last. As a function, the sorting waits until the tab's content is asked for.
  const closed = () => sortedBy(mobs.filter(isClosed), (mob) => [-(date(mob) ?? 0), ...order(mob)]);
  return tabOnDemand('Completed', () => [paged(withoutHeading(closed(), row))]).labelled(name);
}

/** Mobs whose milk goes into the vat again. `returnOf` tells when. */
export function returnedTab<T extends MobTreatment>(
  mobs: readonly T[],
  removal: RecordAction<T>,
  returnOf = ({ returnedToVATDate }: T) => ({ text: 'Returned to Vat', date: returnedToVATDate }),
): RecordTab<T> {
  // `returnOf` decides both the place of a mob in the list and the date in its row.
  const returned = (mob: T) => returnOf(mob).date;
  return closedTab(mobs, 'Returned', returned, mobOrder, (mob) => ({
    name: mob.mobName,
    summary: returnOf(mob).text,
    state: listedDate(returned(mob)),
    before: [removal],
  }));
}
