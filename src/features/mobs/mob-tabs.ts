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
import { mobOrder, type MobTreatment } from '@/records/herd-treatments/mob';
import {
  getEstimatedRTVDateMax,
  isEstimatedRTVDateMaxInFuture,
  type ReturnDates,
} from '@/features/herd-treatments/return-to-vat';
import {
  isCompleted,
  isNextPlannedDoseDateBeyondToday,
  isTreating,
  isWithholding,
} from '@/records/herd-treatments/stages';

import { listedDate } from './mob-texts';

/** That of mobs with the same date. */
type Order<T> = (mob: T) => readonly SortKey[];

export const byName: Order<MobTreatment> = ({ mobName }) => [mobName];

/** The rows of a kind of treatment: `each` says what stands in all of them, on whatever tab. */
export function rowsOf<T extends MobTreatment>(each: (mob: T) => Omit<RecordRow<T>, 'name'>) {
  return <About extends unknown[]>(says: (mob: T, ...about: About) => Omit<RecordRow<T>, 'name'>) =>
    (mob: T, ...about: About): RecordRow<T> => ({ name: mob.mobName, ...each(mob), ...says(mob, ...about) });
}

export function treatingTab<T extends MobTreatment>(
  mobs: readonly T[],
  now: Now,
  order: Order<T>,
  row: (mob: T) => RecordRow<T>,
): RecordTab<T> {
  return dueTab(
    'Treating',
    ['Today', 'Upcoming'],
    sortedBy(mobs.filter(isTreating), (mob) => [getNextPlannedDoseDate(mob), ...order(mob)]),
    (mob) => isNextPlannedDoseDateBeyondToday(mob, now),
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
  const returnDate = (mob: T) => getEstimatedRTVDateMax([mob], dates);
  return dueTab(
    'Withholding',
    headings,
    sortedBy(mobs.filter(isWithholding), (mob) => [returnDate(mob) ?? 0, ...order(mob)]),
    (mob) => isEstimatedRTVDateMaxInFuture([mob], dates, now),
    (mob, isReady) => row(mob, returnDate(mob), isReady),
  );
}

/** The latest first. */
export function endedTab<T extends MobTreatment>(
  mobs: readonly T[],
  name: string,
  date: (mob: T) => Moment | null,
  order: Order<T>,
  row: (mob: T) => RecordRow<T>,
): RecordTab<T> {
  const ended = () => sortedBy(mobs.filter(isCompleted), (mob) => [-(date(mob) ?? 0), ...order(mob)]);
  return tabOnDemand('Completed', () => [paged(withoutHeading(ended(), row))]).labelled(name);
}

/** Those whose milk goes into the vat again. */
export function returnedTab<T extends MobTreatment>(
  mobs: readonly T[],
  row: ReturnType<typeof rowsOf<T>>,
): RecordTab<T> {
  const returned = ({ returnedToVATDate }: T) => returnedToVATDate;
  const says = row((mob) => ({ summary: 'Returned to Vat', state: listedDate(returned(mob)) }));
  return endedTab(mobs, 'Returned', returned, mobOrder, says);
}
