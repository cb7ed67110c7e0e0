import { type AnimalTreatment } from '@/records/animal-treatment';
import { cowKey } from '@/records/herd-treatments/cow-keys';

/** One cow on the form. */
export interface AnimalCard {
  /** Of a new treatment, which becomes one record however often it takes to save it. */
  readonly externalGUID: string;
  readonly animalCode: string | null;
  /** An empty text while some of it is missing. */
  readonly birthId: string | null;
  readonly areasAffected: readonly string[];
}

export function emptyCard(): AnimalCard {
  return { externalGUID: crypto.randomUUID(), animalCode: null, birthId: null, areasAffected: [] };
}

export function cardOf({ animalKestrow: { animal }, affectedAreas }: AnimalTreatment): AnimalCard {
  return {
    ...emptyCard(),
    animalCode: animal?.animalCode || null,
    birthId: animal?.birthId || null,
    areasAffected: affectedAreas,
  };
}

/** Empty while nobody knows which cow it is. */
export function cowOn({ animalCode, birthId }: AnimalCard): string {
  return animalCode || birthId || '';
}

/** Half a birth id must not get lost, as a card does on which nothing was entered. */
export function isUnfinished({ birthId }: AnimalCard): boolean {
  return birthId === '';
}

/** The cows to treat. One that was entered twice is treated once. */
export function cowsOn(cards: readonly AnimalCard[]): AnimalCard[] {
  const keys = cards.map((card) => cowKey(cowOn(card)));
  return cards.filter((_, place) => keys[place] && keys.indexOf(keys[place]) === place);
}
