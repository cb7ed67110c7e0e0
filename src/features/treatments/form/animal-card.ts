import { type AnimalTreatment } from '@/records/animal-treatment';
import { cowKey } from '@/records/herd-treatments/cow-keys';

/** One cow on the form. */
export interface AnimalCard {
  /** The id of a new treatment. It stays the same if the save has to be repeated. */
  readonly externalGUID: string;
  readonly animalCode: string | null;
  /** `""` while it is incomplete. */
  readonly birthId: string | null;
  readonly areasAffected: readonly string[];
  /** True once a number or birth id was entered, even if it was deleted again. */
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

/** Her number or birth id, or `""`. */
export function cowOn({ animalCode, birthId }: AnimalCard): string {
  return animalCode || birthId || '';
}

/** Whether something was entered, but not which cow it is. Such a card stops the save; an untouched one is ignored. */
export function isUnfinished(card: AnimalCard): boolean {
  return card.birthId === '' || (!cowOn(card) && (!!card.isBegun || !!card.areasAffected.length));
}

export function withAnswer(card: AnimalCard, part: Partial<AnimalCard>): AnimalCard {
  const changed = { ...card, ...part };
  return { ...changed, isBegun: card.isBegun || !!cowOn(changed) || changed.birthId === '' };
}

/** Whether another card has the same cow: one of the numbers may be a typing error. */
export function isRepeated(card: AnimalCard, cards: readonly AnimalCard[]): boolean {
  const cow = cowKey(cowOn(card));
  return !!cow && cards.some((other) => other !== card && cowKey(cowOn(other)) === cow);
}

/** The cows to treat. `[]` while a card is unfinished or repeated. */
export function cowsOn(cards: readonly AnimalCard[]): AnimalCard[] {
  const isOpen = cards.some((card) => isUnfinished(card) || isRepeated(card, cards));
  return isOpen ? [] : cards.filter(cowOn);
}
