import { type Milestone } from '@/components/milestones/milestones.component';
import { formatDate } from '@/core/dates/format';
import { type Moment, type Now } from '@/core/dates/time';
import {
  dosedHalfDays,
  getDoseLabel,
  getSortedActiveDoses,
  getPlannedDoseDate,
} from '@/records/herd-treatments/doses';
import { isTreating, type WithheldCourse } from '@/records/herd-treatments/herd-treatment';
import {
  getCompletedDate,
  getFormattedCompletedStatus,
  hasOtherOutcomeStatus,
} from '@/records/herd-treatments/outcomes';
import { type ClearFrom } from '@/records/herd-treatments/return-to-vat';
import {
  endOfTreatment,
  getEstimatedRTVDate,
  getMeatWithholdingClearByDate,
  recordedEnd,
} from '@/records/herd-treatments/withholding';

export interface FollowedTreatment extends WithheldCourse {
  status: string;
  observedDate?: Moment;
  returnedToVATDate?: Moment | null;
  otherOutcomeDate?: Moment;
  otherOutcomeDetail?: string | null;
}

/** A treatment from its start until milk and meat are clear, also of other treatments. */
export function courseOf(treatment: FollowedTreatment, now: Now, clear: ClearFrom = {}): Milestone[] {
  const { observedDate, treatmentStartDate } = treatment;
  const milkDate = getCompletedDate(treatment) || getEstimatedRTVDate(treatment, now);
  return [
    ...(observedDate
      ? [milestone('checked', 'Observed Sick', formatDate(observedDate, 'dddd D MMM YYYY'))]
      : []),
    milestone('checked', 'Start Treatment', halfDayText(treatmentStartDate)),
    ...doses(treatment, now),
    treatmentEnd(treatment, now),
    ...untilClear(treatment, milkClear(treatment, clear, now), milkDate, now, clear),
  ];
}

/** Milk and meat, sorted by the date when they are clear. */
export function untilClear(
  treatment: FollowedTreatment,
  milk: Milestone,
  milkDate: Moment,
  now: Now,
  { returnDate, meatDate }: ClearFrom,
) {
  const own = getMeatWithholdingClearByDate(treatment, now);
  const date = Math.max(own, meatDate ?? 0);
  const meat = meatClear(treatment, date, now);
  return date < Math.max(milkDate, returnDate ?? 0) ? [meat, milk] : [milk, meat];
}

/** Doses of one half-day have the same number: they are one dose that was recorded twice. */
function doses(treatment: FollowedTreatment, now: Now): Milestone[] {
  const halfDays = dosedHalfDays(treatment);
  const given = getSortedActiveDoses(treatment).map(({ administeredDate, administeredBy, notes }) => {
    const label = getDoseLabel(halfDays.indexOf(administeredDate));
    const by = administeredBy && `Administered By ${administeredBy}`;
    return milestone('checked', label, halfDayText(administeredDate), by, notes);
  });
  const next = halfDays.length;
  const toCome = Array.from({ length: Math.max((treatment.numberOfDoses ?? 1) - next, 0) }, (_, index) => {
    const label = getDoseLabel(next + index);
    if (!isTreating(treatment)) {
      const planned = halfDayText(getPlannedDoseDate(treatment, next + index));
      return milestone('crossed', label, planned, 'Dose Not Recorded');
    }
    // A late dose shows its planned date. The others are planned from now on.
    const due = getPlannedDoseDate(treatment, next + index, index ? now : undefined);
    return milestone(index ? 'none' : 'static', `${label} Due`, halfDayText(due));
  });
  return [...given, ...toCome];
}

export function treatmentEnd(treatment: FollowedTreatment, now: Now): Milestone {
  const date = halfDayText(endOfTreatment(treatment, now));
  if (recordedEnd(treatment)) return milestone('checked', 'Treatment Completed', date);
  return milestone(
    hasOtherOutcomeStatus(treatment) ? 'crossed' : 'none',
    'Estimated Treatment Completed',
    date,
  );
}

function milkClear(treatment: FollowedTreatment, clear: ClearFrom, now: Now): Milestone {
  const ended = getCompletedDate(treatment);
  if (hasOtherOutcomeStatus(treatment))
    return milestone('checked', getFormattedCompletedStatus(treatment), formatDate(ended, 'dddd D MMM YYYY'));
  if (ended) return milestone('checked', 'Returned to Vat', halfDayText(ended));
  return estimatedReturn('Estimated Return to Vat', treatment, now, clear);
}

export function estimatedReturn(
  title: string,
  treatment: FollowedTreatment,
  now: Now,
  { returnDate }: ClearFrom,
): Milestone {
  const own = getEstimatedRTVDate(treatment, now);
  return milestone('none', title, halfDayText(returnDate ?? own), reasonFor(returnDate, own));
}

function meatClear(treatment: FollowedTreatment, date: Moment, now: Now): Milestone {
  const end = recordedEnd(treatment);
  const isPast = date <= now.time;
  const mark = isPast && (end || treatment.otherOutcomeDate) ? 'checked' : 'none';
  const title = !end ? 'Estimated Meat Clear By' : isPast ? 'Meat Cleared' : 'Meat Clear By';
  const reason = reasonFor(date, getMeatWithholdingClearByDate(treatment, now));
  return milestone(mark, title, halfDayText(date), reason);
}

function reasonFor(date: Moment = 0, own: Moment) {
  return date > own ? 'Adjusted for Multiple Treatments' : undefined;
}

export function milestone(
  mark: Milestone['mark'],
  title: string,
  ...lines: (string | undefined)[]
): Milestone {
  return { mark, title, lines: lines.filter((line) => !!line) as string[] };
}

export function halfDayText(time: Moment | null | undefined): string {
  return formatDate(time, 'dddd D MMM YYYY A');
}
