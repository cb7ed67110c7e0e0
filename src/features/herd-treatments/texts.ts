import { formatDate } from '@/core/dates/format';
import { isInDay } from '@/core/dates/ranges';
import { type HalfDay, type Moment, type Now } from '@/core/dates/time';
import { markup, type Message } from '@/core/texts/markup';

import {
  getNextPlannedDoseDate,
  isAllDosesGiven,
  isNextPlannedDoseDateOverdue,
} from '@/records/herd-treatments/doses';
import { type DoseCourse, type WithheldCourse } from '@/records/herd-treatments/herd-treatment';
import { getEstimatedRTVDate } from '@/records/herd-treatments/withholding';

/** "Due PM", "Due Tomorrow AM", "Due Sat 6 Jan 2024 AM" */
function dueText(dose: Moment, { tomorrow }: Now): string {
  if (dose < tomorrow) return `Due ${formatDate(dose, 'A')}`;
  if (isInDay(dose, tomorrow)) return `Due Tomorrow ${formatDate(dose, 'A')}`;
  return `Due ${formatDate(dose, 'ddd D MMM YYYY A')}`;
}

/** For lists: "All Doses Given", or when the next dose is due. */
export function doseState(course: DoseCourse, now: Now): string | { text: string; tone: 'late' } {
  if (isAllDosesGiven(course)) return 'All Doses Given';
  if (isNextPlannedDoseDateOverdue(course, now)) return { text: 'Dose Overdue', tone: 'late' };
  return dueText(getNextPlannedDoseDate(course), now);
}

/** Two lines, with the date below its meaning. */
export function withheldText(meaning: string, date: string): Message {
  return markup`<small>${meaning}</small><br><b>${date}</b>`;
}

const unitsWithPlural = new Map([
  ['bag', 'bag'],
  ['cap', 'cap'],
  ['gram', 'gram'],
  ['tab', 'tab'],
  ['Tube(s)', 'tube'],
]);

interface Dosage {
  amountPerDose?: number | null;
  treatmentAmountType?: string | null;
}

/** The unit in singular or plural: "tubes" for 2 of "Tube(s)", "ml" for any amount. */
export function getDosage({ amountPerDose: amount, treatmentAmountType: unit }: Dosage): string {
  if (unit === 'ml' || unit === 'mg') return unit;
  const word = unitsWithPlural.get(unit ?? '') ?? (amount ? 'unit' : '');
  return amount && amount > 1 ? `${word}s` : word;
}

/** "10 ml" */
export function doseAmount(dosage: Dosage): string {
  return dosage.amountPerDose ? `${dosage.amountPerDose} ${getDosage(dosage)}` : '';
}

/** "12 Hours" for "12 hr" */
export function getTreatmentIntervalLabel(interval: string | null | undefined): string {
  const [, hours] = /^(12|24|48|72) hr$/.exec(interval ?? '') ?? [];
  return hours ? `${hours} Hours` : '';
}

/** "4 Milkings", "1 Day", "None" */
export function getFormattedMilkWithholdingPeriod(course: WithheldCourse): string {
  const { milkingWithholdingPeriod: period, milkingWithholdingType: type } = course;
  if (!period) return 'None';
  return [period, period === 1 ? type?.replace(/s$/, '') : type].filter(Boolean).join(' ');
}

/** "Withholding for 4 milkings"; "Withholding" where an import doesn't say how long. */
export function withholdingReason(
  treatment: WithheldCourse,
  returnDate: HalfDay | undefined,
  now: Now,
): string {
  if (returnDate !== getEstimatedRTVDate(treatment, now)) return 'Withholding for Multiple Treatments';
  if (!treatment.milkingWithholdingPeriod) return 'Withholding';
  return `Withholding for ${getFormattedMilkWithholdingPeriod(treatment).toLowerCase()}`;
}

export function meatWithholdingText({ meatWithholdingPeriod: days }: WithheldCourse): string {
  if (!days) return 'None';
  return days === 1 ? '1 Day' : `${days} Days`;
}

/** `undefined` if the period isn't in milkings. */
export function milkingFrequencyText(course: WithheldCourse): string | undefined {
  if (!course.milkingWithholdingPeriod || course.milkingWithholdingType !== 'Milkings') return undefined;
  const texts = new Map([
    ['Once Daily', 'Once a Day'],
    ['Twice Daily', 'Twice a Day'],
  ]);
  return texts.get(course.milkingFrequency ?? '') ?? '';
}
