/*
 * Sorts records of treated or sick cows into named groups for a record list, and makes the texts
 * of their rows. Grouping starts from the newest-first order, which rests on one effective date
 * per record. The row texts come in parts, so that a caller can spread them into a row and add its
 * own fields.
 */
import { type RecordGroup } from '@/components/record-list/record-groups.component';
import { type RecordRow } from '@/components/record-list/record-tabs';
import { type Moment } from '@/core/dates/time';
import { inGroups } from '@/core/lists/in-groups';
import { sortedBy } from '@/core/lists/sorted-by';
import { getFormattedShortCowId } from '@/features/treatments/cow';
import {
  getFormattedAreasAffectedFirstLine,
  getFormattedAreasAffectedSecondLine,
  getFormattedDoseDescription,
  getFormattedTreatmentDateSpan,
} from '@/features/treatments/report-texts';
import { type AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { cowKeys } from '@/records/herd-treatments/cow-keys';
import { isAnimalTreatment } from '@/records/herd-treatments/outcomes';
import { getFormattedMilkWithholdingPeriod } from '@/features/herd-treatments/texts';

export type Case = AnimalTreatment | SickAndDiseasedRecord;

/** The day on which she was found sick, or else the start of treatment. */
export function getEffectiveStartDate(record: Case): Moment {
  // A sick record without an observed date gets 0, so it sorts behind all dated ones and falls
  // into no recent month.
  return record.observedDate || (isAnimalTreatment(record) ? record.treatmentStartDate : 0);
}

export function newestFirst<T extends Case>(records: readonly T[]): T[] {
  // Negated, because the sort is ascending.
  return sortedBy(records, (record) => [-getEffectiveStartDate(record)]);
}

/** A key that is the same in all records with the same number. */
export function cowOf(record: Case): string {
  // Numbers written differently can share this key: 42 and 042 count as one cow.
  return cowKeys(record)[0];
}

/** Largest group first, and within each group the newest record. */
export function largestFirst<T extends Case>(
  records: readonly T[],
  nameOf: (record: T) => string,
  row: (record: T) => RecordRow<T>,
): RecordGroup<T>[] {
  // Sorted before grouping, so that each group receives its records newest first.
  const groups = [...inGroups(newestFirst(records), nameOf)];
  // Groups of equal size follow by name, whatever its case: 3 Lameness, then 2 bloat, then 2
  // Mastitis.
  return sortedBy(groups, ([name, { length }]) => [-length, name.toUpperCase()]).map(([name, records]) => ({
    key: name,
    heading: name,
    badge: `${records.length}`,
    records,
    row,
  }));
}

/** The cow, and the affected quarters. */
export function affectedCow(record: Case): Pick<RecordRow<Case>, 'name' | 'detail'> {
  return { name: getFormattedShortCowId(record), detail: quartersText(record) };
}

export function quartersText(record: Case): string {
  const lines = [getFormattedAreasAffectedFirstLine(record), getFormattedAreasAffectedSecondLine(record)];
  // Without the filter, an empty first or second line would leave a blank line in the row.
  return lines.filter(Boolean).join('\n');
}

export function givenText(treatment: AnimalTreatment): Pick<RecordRow<AnimalTreatment>, 'summary' | 'state'> {
  const withholding = getFormattedMilkWithholdingPeriod(treatment);
  return {
    summary: getFormattedDoseDescription(treatment),
    state: `${getFormattedTreatmentDateSpan(treatment)}\nMilk Withholding: ${withholding}`,
  };
}
