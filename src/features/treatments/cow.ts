import { type SortKey, sortedBy } from '@/core/lists/sorted-by';
import { type AnimalReference } from '@/records/animal-treatment';

interface OfCow {
  externalGUID?: string;
  animalKestrow: AnimalReference;
}

/** Her number on the farm, else her birth id "ABCD-19-123". */
export function getAnimalOrBirthId(record: OfCow): string {
  return cowNumber(record) || birthId(record);
}

/** Where there is little room: "407", "19-123" */
export function getFormattedShortCowId(record: OfCow): string {
  return cowNumber(record) || birthId(record).replace(/^[^-]*-/, '');
}

/** All that a record tells her by: records that share one are of the same cow. One that names none stands for itself. */
export function cowKeys(record: OfCow): string[] {
  const keys = [cowNumber(record), birthId(record)].map(cowKey).filter((key) => key);
  return keys.length ? keys : [record.externalGUID ?? ''];
}

/** By a number and a birth id, which so belong together. */
export function isTwiceNamed(record: OfCow): boolean {
  return !!cowNumber(record) && !!birthId(record);
}

/** "042" is 42. */
export function cowKey(name: string): string {
  return name
    .trim()
    .replace(/\b0+(?=\d)/g, '')
    .toUpperCase();
}

/**
 * For sorting: by number, or by birth year and number for cows that have none. So cow 12 stands between those born
 * in 2009 and in 2019.
 */
export function cowOrder(record: OfCow): SortKey[] {
  const number = cowNumber(record);
  if (number) return [numberIn(number), 0, ''];
  const [participant, year, animal] = birthId(record).split('-');
  return animal === undefined ? [0, 0, ''] : [numberIn(year), numberIn(animal), participant];
}

/** Each cow once, in this order: one that is "042" in another record is the same. */
export function namesOfCows(records: readonly OfCow[]): string[] {
  const named = sortedBy(records, cowOrder).map((record): [string, string] => [
    cowKeys(record)[0],
    getAnimalOrBirthId(record),
  ]);
  return [...new Map(named).values()];
}

export function cowNumber({ animalKestrow }: OfCow): string {
  return String(animalKestrow.animal.animalCode ?? '');
}

function birthId({ animalKestrow }: OfCow): string {
  return String(animalKestrow.animal.birthId ?? '');
}

function numberIn(text: string): number {
  return Number(text) || 0;
}
