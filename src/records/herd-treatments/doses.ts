import { addHalfDays, type HalfDay, halfDayOf, morningOf, type Now } from '@/core/dates/time';
import { sortedBy } from '@/core/lists/sorted-by';
import { ordinal } from '@/core/texts/ordinal';

import { type AnyRecord } from '../feed-object-base';
import { type DoseCourse, type TreatmentDose } from './herd-treatment';

const halfDaysBetween = new Map([
  ['12 hr', 1],
  ['24 hr', 2],
  ['48 hr', 4],
  ['72 hr', 6],
]);

/** Where several doses have no known interval, they are a day apart. */
function intervalOf({ treatmentInterval }: DoseCourse): number {
  return halfDaysBetween.get(treatmentInterval ?? '') ?? 2;
}

/**
 * When a dose that is still to come is due, counted from 0: not before its date in the plan, nor sooner than an
 * interval after the last one that was given. One that is late by `now` counts as given now. Those after it follow in
 * the same steps, also beyond the last planned one.
 */
export function getPlannedDoseDate(course: DoseCourse, dose: number, now?: Now): HalfDay {
  const interval = intervalOf(course);
  const given = dosedHalfDays(course);
  const following = (date: HalfDay, number: number) => addHalfDays(date, (dose - number) * interval);
  const planned = following(course.treatmentStartDate, 0);
  const last = given.length ? following(given.at(-1)!, given.length - 1) : planned;
  return Math.max(planned, last, now ? following(now.halfDay, given.length) : planned) as HalfDay;
}

/** With the last dose, be it given or still to come. */
export function getEstimatedTreatmentCompletedDate(course: DoseCourse, now?: Now): HalfDay {
  const last = isAllDosesGiven(course) && lastGivenDose(course);
  return last || getPlannedDoseDate(course, Math.max(course.numberOfDoses ?? 1, 1) - 1, now);
}

const activeDoses = ({ treatmentDoses }: DoseCourse) => treatmentDoses?.filter(({ active }) => active) ?? [];

/** In the order in which they were given. */
export function getSortedActiveDoses(course: DoseCourse): TreatmentDose[] {
  return sortedBy(activeDoses(course), ({ administeredDate, lastChanged, id }) => [
    administeredDate,
    lastChanged ?? 0,
    String(id ?? ''),
  ]);
}

/**
 * When doses were given, in their order. Two people may have written down the same one: all of a half-day count as one,
 * and its place here is their number. One without a date counts, too, but nothing is reckoned from it.
 */
export function dosedHalfDays(course: DoseCourse): HalfDay[] {
  const halfDays = activeDoses(course).map(
    ({ administeredDate }) => halfDayOf(administeredDate) || (0 as HalfDay),
  );
  return [...new Set(halfDays)].sort((one, other) => one - other);
}

/** How many were given, which is also the number of the next one. */
function getActiveDoseCount(course: DoseCourse): number {
  return dosedHalfDays(course).length;
}

export function isAllDosesGiven(course: DoseCourse): boolean {
  return getActiveDoseCount(course) >= (course.numberOfDoses ?? 1);
}

export function getNextPlannedDoseDate(course: DoseCourse): HalfDay {
  return getPlannedDoseDate(course, getActiveDoseCount(course));
}

/** One that is due in this half-day is not late yet. */
export function isNextPlannedDoseDateOverdue(course: DoseCourse, now: Now): boolean {
  return getNextPlannedDoseDate(course) < now.halfDay;
}

/** "1st Dose" for dose 0 */
export function getDoseLabel(dose: number): string {
  return `${ordinal(dose + 1)} Dose`;
}

export function getNextDoseLabel(course: DoseCourse): string {
  return getDoseLabel(getActiveDoseCount(course));
}

/** No treatment ends before its last dose, whenever that was planned. */
export function lastGivenDose(course: DoseCourse): HalfDay | undefined {
  return dosedHalfDays(course).at(-1);
}

/** When the last planned dose was not the last one after all. Who hasn't had all of hers keeps them. */
export function planOneMore(course: DoseCourse & AnyRecord): void {
  const asked = dosesAskedFor(course) ?? 1;
  course.numberOfDoses = Math.max(getActiveDoseCount(course) + 1, course.numberOfDoses ?? 1);
  course.treatmentInterval ||= '24 hr';
  course.entered = { answers: [], ...course.entered, doses: [asked, course.numberOfDoses] };
}

/** To be called when a form has asked for the number anew. */
export function forgetFurtherDoses(course: AnyRecord): void {
  if (course.entered) course.entered = { ...course.entered, doses: undefined };
}

/** As last entered on a form, as far as this phone knows: one more for this cow is no plan for the next. */
export function dosesAskedFor({ numberOfDoses, entered }: DoseCourse & AnyRecord): number | undefined {
  const [asked, planned] = entered?.doses ?? [];
  return planned === numberOfDoses ? asked : numberOfDoses;
}

/** Something may have been done since the day of the start, or today where that lies ahead. */
export function earliestDay({ treatmentStartDate }: DoseCourse, now: Now): HalfDay {
  return morningOf(Math.min(treatmentStartDate, now.time));
}

/** What is done sooner than planned moves the start, and the rest of the plan with it. */
export function beginBy(course: DoseCourse, date: HalfDay): void {
  if (date < course.treatmentStartDate) course.treatmentStartDate = date;
}

/** The same for an end. A start that was corrected to a later day since the date was asked for stands. */
export function beginBeforeEnd(course: DoseCourse, end: HalfDay, now: Now): void {
  if (course.treatmentStartDate > now.time) beginBy(course, end);
}
