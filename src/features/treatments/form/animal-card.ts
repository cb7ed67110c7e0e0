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
  /** Something has once stood in the place of her name. */
  readonly isBegun?: boolean;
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

/** A card on which something was entered must not get lost, as an untouched one does. */
export function isUnfinished(card: AnimalCard): boolean {
  return card.birthId === '' || (!cowOn(card) && (!!card.isBegun || !!card.areasAffected.length));
}

export function withAnswer(card: AnimalCard, part: Partial<AnimalCard>): AnimalCard {
  const changed = { ...card, ...part };
  return { ...changed, isBegun: card.isBegun || !!cowOn(changed) || changed.birthId === '' };
}

/** Her number may be a slip: then another cow is missing. */
export function isRepeated(card: AnimalCard, cards: readonly AnimalCard[]): boolean {
  const cow = cowKey(cowOn(card));
  return !!cow && cards.some((other) => other !== card && cowKey(cowOn(other)) === cow);
}

/** The cows to treat; nothing while a card is open to question. */
export function cowsOn(cards: readonly AnimalCard[]): AnimalCard[] {
  const isOpen = cards.some((card) => isUnfinished(card) || isRepeated(card, cards));
  return isOpen ? [] : cards.filter(cowOn);
}
