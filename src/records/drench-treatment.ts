import { migrateDrenchTreatment } from './data-migration';
import { type TreatmentDose } from './herd-treatments/herd-treatment';
import { treatmentMerging } from './merge/merged-treatments';
import { mobBlanks, MobTreatment } from './herd-treatments/mob';
import { recordKind } from './record-kind';

/** A drench given to a mob. */
export class DrenchTreatment extends MobTreatment {
  treatmentDoses: TreatmentDose[] = [];
  treatmentInterval: string | null = null;
  override treatmentAmountType = 'ml';
}

export const drenchKind = recordKind<DrenchTreatment>({
  modelName: 'QLApiDrenchTreatment',
  channel: 'TORV_DRENCHES_TREATMENTS',
  storedAs: 'TORV_DRENCH_TREATMENTS',
  methodName: 'upsertDrenchesTreatment',
  apiProperty: 'drenchesTreatments',
  localProperty: 'treatments',
  fallbacks: { ...mobBlanks, animals: [], treatmentDoses: [] },
  migrate: migrateDrenchTreatment,
  mergeRules: treatmentMerging,
});
