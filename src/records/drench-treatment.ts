import type {} from '@/core/events/topics';

import { type FarmReference } from './feed-object-base';
import { DrugTreatment } from './herd-treatments/herd-treatment';
import { type ListedAnimal, type OfMob } from './herd-treatments/mob';

/** A drench given to a mob. */
export class DrenchTreatment extends DrugTreatment implements OfMob {
  farm: FarmReference;
  override treatmentAmountType = 'ml';

  // The form that records the drench fills these in.
  declare mobName: string;
  declare animals: ListedAnimal[];

  constructor(farmId: number) {
    super();
    this.farm = { id: null, idFarmLogical: farmId };
  }
}

declare module '@/core/events/topics' {
  interface TopicPayloads {
    'drenchTreatment:updated': [drench: DrenchTreatment];
    'drenchTreatment:removed': [drench: DrenchTreatment];
  }
}
