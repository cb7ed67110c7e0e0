import { type AnimalReference } from '../animal-treatment';

export interface OfCow {
  externalGUID?: string;
  animalKestrow: AnimalReference;
}

/** Records that share a key are about the same cow. Without a name, the record's own id is its only key. */
export function cowKeys(record: OfCow): string[] {
  const keys = [cowNumber(record), birthId(record)].map(cowKey).filter((key) => key);
  return keys.length ? keys : [record.externalGUID ?? ''];
}

/** True if the record has both a number and a birth id, and so connects the two. */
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
