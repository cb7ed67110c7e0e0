import { addHalfDays, type HalfDay, morningOf, type Now } from '@/core/dates/time';
import { sortedBy } from '@/core/lists/sorted-by';
import { ordinal } from '@/core/texts/ordinal';

import { type Imported, isImported } from '../external-provider';
import { type AnyRecord } from '../feed-object-base';
import { type DoseCourse, isTreating, type TreatmentDose } from './herd-treatment';

const halfDaysBetween = new Map([
  ['12 hr', 1],
  ['24 hr', 2],
  ['48 hr', 4],
  ['72 hr', 6],
]);

/** In half-days. Default: one day. */
function intervalOf({ treatmentInterval }: DoseCourse): number {
  return halfDaysBetween.get(treatmentInterval ?? '') ?? 2;
}

/**
 * When a future dose is due; `dose` counts from 0. Not before its planned date, nor sooner than one interval after the
 * last given dose. If a dose is late at `now`, it counts as given now, and the later ones follow at the same interval.
 * Also works beyond the last planned dose.
 */
export function getPlannedDoseDate(course: DoseCourse, dose: number, now?: Now): HalfDay {
  const interval = intervalOf(course);
  const given = dosedHalfDays(course);
  const following = (date: HalfDay, number: number) => addHalfDays(date, (dose - number) * interval);
  const planned = following(course.treatmentStartDate, 0);
  const last = given.length ? following(given.at(-1)!, given.length - 1) : planned;
  return Math.max(planned, last, now ? following(now.halfDay, given.length) : planned) as HalfDay;
}

/** The date of the last dose, given or planned. */
export function getEstimatedTreatmentCompletedDate(course: DoseCourse, now?: Now): HalfDay {
  return (isAllDosesGiven(course) && lastGiven(course)) || lastPlannedDose(course, now);
}

function lastPlannedDose(course: DoseCourse, now?: Now): HalfDay {
  return getPlannedDoseDate(course, Math.max(course.numberOfDoses ?? 1, 1) - 1, now);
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
 * The half-days with a dose, in order. Two doses in one half-day count as one: two people may have recorded the same. A
 * dose without a date counts as 0, and no later dose is planned from it.
 */
export function dosedHalfDays(course: DoseCourse): HalfDay[] {
  const halfDays = activeDoses(course).map(({ administeredDate }) => administeredDate || (0 as HalfDay));
  return [...new Set(halfDays)].sort((one, other) => one - other);
}

/** Also the index of the next dose. */
function getActiveDoseCount(course: DoseCourse): number {
  return dosedHalfDays(course).length;
}

export function isAllDosesGiven(course: DoseCourse): boolean {
  return getActiveDoseCount(course) >= (course.numberOfDoses ?? 1);
}

export function getNextPlannedDoseDate(course: DoseCourse): HalfDay {
  return getPlannedDoseDate(course, getActiveDoseCount(course));
}

/** A dose that is due in this half-day isn't late yet. */
export function isNextPlannedDoseDateOverdue(course: DoseCourse, now: Now): boolean {
  return getNextPlannedDoseDate(course) < now.halfDay;
}

/** Adds the doses of an imported treatment whose half-day has passed, since they can't be recorded in this app. */
export function withPassedDoses<T extends DoseCourse & Imported>(treatment: T, now: Now): T {
  if (!isTreating(treatment) || !isImported(treatment) || isAllDosesGiven(treatment)) return treatment;
  const administeredDate = getNextPlannedDoseDate(treatment);
  // An unknown date is NaN, and counts as not passed.
  if (!(administeredDate < now.halfDay)) return treatment;
  const dose = { externalGUID: `${administeredDate}`, active: true, administeredDate };
  const treatmentDoses = [...(treatment.treatmentDoses ?? []), dose];
  return withPassedDoses({ ...treatment, treatmentDoses }, now);
}

/** "1st Dose" for dose 0 */
export function getDoseLabel(dose: number): string {
  return `${ordinal(dose + 1)} Dose`;
}

export function getNextDoseLabel(course: DoseCourse): string {
  return getDoseLabel(getActiveDoseCount(course));
}

/**
 * The last half-day in which something was given. What was completed was given, though its doses may not have been
 * recorded one by one. Where a date lies before the start, the start was corrected since: the last dose counts no earlier
 * than its turn in the plan then.
 */
export function lastGiven(course: DoseCourse): HalfDay | undefined {
  const start = course.treatmentStartDate;
  const doses = dosedHalfDays(course);
  const [last, end] = [doses.at(-1) ?? 0, course.lastTreatmentDate ?? 0];
  const dose = doses[0] < start ? getPlannedDoseDate(course, doses.length - 1) : last;
  const given = end > last ? Math.max(dose, end < start ? lastPlannedDose(course) : end) : dose;
  return (given || undefined) as HalfDay | undefined;
}

/** Adds a dose after the last planned one. Cows that still have doses to come keep their number. */
export function planOneMore(course: DoseCourse & AnyRecord): void {
  const asked = dosesAskedFor(course) ?? 1;
  course.numberOfDoses = Math.max(getActiveDoseCount(course) + 1, course.numberOfDoses ?? 1);
  course.treatmentInterval ||= '24 hr';
  course.entered = { answers: [], ...course.entered, doses: [asked, course.numberOfDoses] };
}

/** Call this when a form has set the number of doses. */
export function forgetFurtherDoses(course: AnyRecord): void {
  if (course.entered) course.entered = { ...course.entered, doses: undefined };
}

/** The number from the form, without the doses that `planOneMore` added: these aren't proposed for the next cow. */
export function dosesAskedFor({ numberOfDoses, entered }: DoseCourse & AnyRecord): number | undefined {
  const [asked, planned] = entered?.doses ?? [];
  return planned === numberOfDoses ? asked : numberOfDoses;
}

/** The first day to choose for a dose or an end: that of the start, or today if the start is in the future. */
export function earliestDay({ treatmentStartDate }: DoseCourse, now: Now): HalfDay {
  return morningOf(Math.min(treatmentStartDate, now.time));
}

/** Something was done before the planned start: the treatment begins then, and all planned doses move with it. */
export function beginBy(course: DoseCourse, date: HalfDay): void {
  if (date < course.treatmentStartDate) course.treatmentStartDate = date;
}

/**
 * The same for an end, if the start is still in the future: it may have been corrected since the date was asked for.
 */
export function beginBeforeEnd(course: DoseCourse, end: HalfDay, { time }: Pick<Now, 'time'>): void {
  if (course.treatmentStartDate > time) beginBy(course, end);
}
