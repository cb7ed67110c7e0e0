import { type AnimalReference } from '../animal-treatment';

export interface OfCow {
  externalGUID?: string;
  animalKestrow: AnimalReference;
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

export function cowNumber({ animalKestrow }: OfCow): string {
  return String(animalKestrow.animal.animalCode ?? '');
}

export function birthId({ animalKestrow }: OfCow): string {
  return String(animalKestrow.animal.birthId ?? '');
}
