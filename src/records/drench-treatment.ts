import { type TreatmentDose } from './herd-treatments/herd-treatment';
import { MobTreatment } from './herd-treatments/mob';

/** A drench given to a mob. */
export class DrenchTreatment extends MobTreatment {
  treatmentDoses: TreatmentDose[] = [];
  treatmentInterval: string | null = null;
  override treatmentAmountType = 'ml';
}
