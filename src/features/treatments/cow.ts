import { type SortKey, sortedBy } from '@/core/lists/sorted-by';
import { birthId, cowKeys, cowNumber, type OfCow } from '@/records/herd-treatments/cow-keys';

/** Her number on the farm, or else her birth id "ABCD-19-123". */
export function getAnimalOrBirthId(record: OfCow): string {
  return cowNumber(record) || birthId(record);
}

/** Shortened: "407", "19-123" */
export function getFormattedShortCowId(record: OfCow): string {
  return cowNumber(record) || birthId(record).replace(/^[^-]*-/, '');
}

/**
 * Sorts by number; cows without one by year of birth and number. So cow 12 comes between those born in 2009 and in
 * 2019.
 */
export function cowOrder(record: OfCow): SortKey[] {
  const number = cowNumber(record);
  if (number) return [asNumber(number), 0, ''];
  const [participant, year, animal] = birthId(record).split('-');
  return animal === undefined ? [0, 0, ''] : [asNumber(year), asNumber(animal), participant];
}

/** Without duplicates: "042" and "42" are the same cow. Keeps the order. */
export function namesOfCows(records: readonly OfCow[]): string[] {
  const named = sortedBy(records, cowOrder).map((record): [string, string] => [
    cowKeys(record)[0],
    getAnimalOrBirthId(record),
  ]);
  return [...new Map(named).values()];
}

function asNumber(text: string): number {
  return Number(text) || 0;
}
