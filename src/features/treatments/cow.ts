import { type SortKey } from '@/core/lists/sorted-by';
import { type AnimalReference } from '@/records/animal-treatment';

interface OfCow {
  externalGUID?: string;
  animalKestrow?: AnimalReference;
}

/** Her number on the farm, else her birth id "ABCD-19-123". */
export function getAnimalOrBirthId(record: OfCow): string {
  return cowNumber(record) || birthId(record);
}

/** Where there is little room: "407", "19-123" */
export function getFormattedShortCowId(record: OfCow): string {
  return cowNumber(record) || birthId(record).replace(/^[^-]*-/, '');
}

/** The same for all records of one cow. A record that names none stands for itself. */
export function cowKey(record: OfCow): string {
  return getAnimalOrBirthId(record) || record.externalGUID || '';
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

function cowNumber({ animalKestrow }: OfCow): string {
  return String(animalKestrow?.animal?.animalCode ?? '');
}

function birthId({ animalKestrow }: OfCow): string {
  return animalKestrow?.animal?.birthId ?? '';
}

function numberIn(text: string): number {
  return Number(text) || 0;
}
