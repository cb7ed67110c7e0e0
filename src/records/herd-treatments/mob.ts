import { sortedBy, type SortKey } from '@/core/lists/sorted-by';

import { type FarmReference } from '../feed-object-base';
import { type Fallbacks } from '../normalise';
import { HerdTreatment, treatmentFallbacks } from './herd-treatment';

/** A treatment of a whole group. It may list some of the animals. */
export abstract class MobTreatment extends HerdTreatment {
  farm: FarmReference;

  // The form that records the treatment fills these in.
  declare mobName: string;
  declare animals?: ListedAnimal[];

  constructor(farmId: number) {
    super();
    this.farm = { id: null, idFarmLogical: farmId };
  }
}

export const mobFallbacks = { ...treatmentFallbacks, mobName: '' } satisfies Fallbacks<MobTreatment>;

export interface ListedAnimal {
  animalCode: string | number | null;
}

/** Sort keys: first mobs whose name is a number, in numeric order, then the others by name. */
export function mobOrder({ mobName }: MobTreatment): SortKey[] {
  const number = mobName.trim() ? Number(mobName) : NaN;
  return [Number.isNaN(number) ? Infinity : number, mobName];
}

/** Without duplicates, sorted by number. */
export function listedOnce(animals: readonly ListedAnimal[] = []): ListedAnimal[] {
  const codes = new Map(animals.map(({ animalCode }) => [String(animalCode), animalCode]));
  return sortedBy([...codes.values()], (code) => [Number(code) || 0]).map((animalCode) => ({ animalCode }));
}
