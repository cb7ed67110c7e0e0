/*
 * Counts, month by month, the cows with mastitis or lameness and the days that cows were out of
 * the vat. The same counting serves the cards for a range of months and the reports on a single
 * month, so that both show the same figures. Diseases are dated by when a cow was found sick or
 * first treated, whereas days out of the vat are spread over the months in which they fall. A cow
 * may be in several groups of a report, so totals are counted afresh from all records and not
 * added up from the groups.
 */
import { type RecordRow } from '@/components/record-list/record-tabs';
import { formatDate } from '@/core/dates/format';
import { isInRange } from '@/core/dates/ranges';
import { monthsSinceLastSeason } from '@/core/dates/seasons';
import { addMonths, type Day, type HalfDay, monthOf, type Now } from '@/core/dates/time';
import { inGroups } from '@/core/lists/in-groups';
import { amount, wordFor } from '@/core/texts/amount';
import { markup } from '@/core/texts/markup';
import { type PlxAnimalsMonth } from '@/features/dashboard/month-cards';
import { isSick } from '@/features/treatments/sick/fate';
import {
  getHalfDaysOutOfVatForTreatment,
  halfDaysToDaysInPeriod,
  isTreatmentOutOfVatDuringMonth,
} from '@/features/treatments/out-of-vat';
import {
  formatObservedDate,
  formatOutcomeDate,
  getFormattedDoseDescription,
  getFormattedEstDaysOutOfVatDateSpan,
  getFormattedEstDaysOutOfVatForMonth,
} from '@/features/treatments/report-texts';
import { getFormattedDiseaseName } from '@/features/treatments/texts';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { isAnimalTreatment } from '@/records/herd-treatments/outcomes';
import { getEstimatedRTVDate } from '@/records/herd-treatments/withholding';

import {
  affectedCow,
  type Case,
  cowOf,
  getEffectiveStartDate,
  givenText,
  largestFirst,
} from './animal-groups';
import { type ReportView } from './report';

/**
 * Also shown as it is in the caption and the disclaimer of a report.
 */
export type DiseaseType = 'Mastitis' | 'Lameness';

/** Figures for each month of this season and the last. */
export function animalMonths(records: readonly Case[], { time }: Now): PlxAnimalsMonth[] {
  const months = monthsSinceLastSeason(time);
  // Treatments whose milk was back in the vat by the start of the first month can't add days to
  // any card. One that began earlier but ended later stays in.
  const recent = records
    .filter(isAnimalTreatment)
    .filter((treatment) => getEstimatedRTVDate(treatment) > months[0]);
  // Worked out once for all months; each card then takes the half-days that fall into its month.
  const halfDays = halfDaysOutOfVat(recent);
  // Keyed by the start of the month, to match the timestamps looked up below. A month without
  // cases has no entry and counts 0 cows.
  const [mastitis, lameness] = (['Mastitis', 'Lameness'] as const).map((type) =>
    inGroups(casesOf(type, records), (record) => monthOf(getEffectiveStartDate(record))),
  );
  return months.map((timestamp) => ({
    timestamp,
    animalsWithMastitis: cowsIn(mastitis.get(timestamp)),
    animalsWithLameness: cowsIn(lameness.get(timestamp)),
    daysOutOfVat: daysIn(timestamp, halfDays),
  }));
}

/** Cows that got a disease of this type in a month. */
export function diseaseMonth(records: readonly Case[], type: DiseaseType, month: Day): ReportView<Case> {
  // Dated as on the cards: a cow found sick on 31 May and treated from 1 June belongs to May.
  const cases = casesOf(type, records).filter((record) =>
    isInRange(getEffectiveStartDate(record), month, addMonths(month, 1)),
  );
  return monthView(cases, caseRow, {
    one: 'Animal',
    count: cowsIn,
    what: `With ${type}: ${formatDate(month, 'MMMM YYYY')}`,
    note: `Includes treatments started and animals observed sick in ${formatDate(month, 'MMMM')}`,
    duplicates: `the same animal had 2 or more different ${type} conditions`,
  });
}

/** Treatments that kept cows out of the vat in a month, including those that began earlier. */
export function outOfVatMonth(
  treatments: readonly AnimalTreatment[],
  month: Day,
): ReportView<AnimalTreatment> {
  // Decides which treatments are listed. How many of their days count for this month is worked out
  // separately, in the count below.
  const withheld = treatments.filter((treatment) => isTreatmentOutOfVatDuringMonth(treatment, month));
  const row = (treatment: AnimalTreatment) => ({
    ...affectedCow(treatment),
    summary: getFormattedDoseDescription(treatment),
    state: `${getFormattedEstDaysOutOfVatDateSpan(treatment)}\n${getFormattedEstDaysOutOfVatForMonth(treatment, month)}`,
  });
  return monthView(withheld, row, {
    one: 'Day',
    // Runs for each group and again for all treatments, so half-days shared by two groups count in
    // both but once in the total.
    count: (some) => daysIn(month, halfDaysOutOfVat(some)),
    what: `Out of Vat: ${formatDate(month, 'MMMM YYYY')}`,
    note: 'Based on estimated returns for Animal Treatments',
    duplicates: 'the same animal was out of the vat for 2 or more different conditions',
  });
}

/**
 * What differs between a report that counts cows and one that counts days.
 */
interface Counting<T> {
  readonly one: 'Animal' | 'Day';
  /**
   * Must remove duplicates within the records it is given, as it is used for single groups and for
   * the whole.
   */
  count(records: readonly T[]): number;
  readonly what: string;
  readonly note: string;
  /** Why the sum of all groups may be larger than the total. */
  readonly duplicates: string;
}

function monthView<T extends Case>(
  records: readonly T[],
  row: (record: T) => RecordRow<T>,
  { one, count, what, note, duplicates }: Counting<T>,
): ReportView<T> {
  // The order comes from the number of records, even though the badges below show cows or days
  // instead.
  const groups = largestFirst(records, getFormattedDiseaseName, row);
  const counts = groups.map((group) => count(group.records));
  // Not the sum of the groups: a cow with Mastitis and Chronic Mastitis is 1 animal here but 2 in
  // the sum.
  const total = count(records);
  const sum = counts.reduce((sum, count) => sum + count, 0);
  const unit = one.toLowerCase();
  const disclaimer = `${amount(total, unit)} excludes duplicate ${unit}s where ${duplicates}. If these ${unit}s were included the total would be ${amount(sum, unit)}.`;
  return {
    groups: groups.map((group, index) => ({ ...group, badge: amount(counts[index], one) })),
    chart: {
      total: {
        figure: `${total}`,
        caption: markup`${wordFor(total, one)} ${what}<br><small>(${note})</small>`,
      },
      bars: [],
      leavesOut: sum === total ? undefined : [disclaimer],
    },
  };
}

/**
 * A treatment shows its dose and dates. A cow that was merely observed shows when, and on a second
 * line her outcome, unless she is still sick.
 */
function caseRow(record: Case): RecordRow<Case> {
  if (isAnimalTreatment(record)) return { ...affectedCow(record), ...givenText(record) };
  const outcome = isSick(record) ? '' : `\n${record.outcome}: ${formatOutcomeDate(record)}`;
  return { ...affectedCow(record), summary: 'Observed Sick', state: formatObservedDate(record) + outcome };
}

function casesOf(type: DiseaseType, records: readonly Case[]): Case[] {
  return records.filter((record) => {
    const name = getFormattedDiseaseName(record).toLowerCase();
    // Laminitis doesn't contain "lame", so it is compared by its full name. Other names match by a
    // part in any case, such as "Dry Period MASTITIS" or "Lame (Foot Rot)".
    return type === 'Mastitis' ? name.includes('mastitis') : name.includes('lame') || name === 'laminitis';
  });
}

function cowsIn(cases: readonly Case[] = []): number {
  // Counts keys and not records, so two cases of one cow make 1.
  return new Set(cases.map(cowOf)).size;
}

/** Counts each half-day once for a cow, even if several treatments overlap. */
function halfDaysOutOfVat(treatments: readonly AnimalTreatment[]): HalfDay[] {
  const cows = [...inGroups(treatments, cowOf).values()];
  // The set is made for each cow on her own. One set for all would merge two cows that were out on
  // the same day into one. Half-days 1 to 4 and 3 to 6 of one cow give 6, and 2 of another cow
  // make it 8, or 4 days.
  return cows.flatMap((hers) => [...new Set(hers.flatMap(getHalfDaysOutOfVatForTreatment))]);
}

/**
 * Half-days outside the month are ignored, and an odd number gives a half: 3 become 1.5 days.
 */
function daysIn(month: Day, halfDays: readonly HalfDay[]): number {
  return halfDaysToDaysInPeriod(halfDays, month, addMonths(month, 1));
}
