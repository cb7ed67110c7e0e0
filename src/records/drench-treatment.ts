/*
 * Defines the record of a drench given to a mob, and the kind that tells shared code how to
 * complete, migrate, store and merge such records. `migrateObject` first normalises a record and
 * then calls the kind's `migrate`.
 */
import { migrateDrenchTreatment } from './data-migration';
import { doseFallbacks, type TreatmentDose } from './herd-treatments/herd-treatment';
import { treatmentMerging } from './merge/merged-treatments';
import { mobFallbacks, MobTreatment } from './herd-treatments/mob';
import { recordKind } from './record-kind';

export class DrenchTreatment extends MobTreatment {
  treatmentDoses: TreatmentDose[] = [];
  treatmentInterval: string | null = null;
  override treatmentAmountType = 'ml';
}

/** With another drug, these are entered anew. */
export const drugDependents = [
  ...(['amountPerDose', 'numberOfDoses', 'treatmentInterval', 'method', 'meatWithholdingPeriod'] as const),
  ...(['milkingWithholdingPeriod', 'milkingWithholdingType', 'milkingFrequency'] as const),
] as const;

/**
 * `storedAs` differs from `channel` by a few letters, and both are needed: the storage key for
 * farm 1234 is "feed:TORV_DRENCH_TREATMENTS:1234". Without `storedAs`, the key would be built from
 * the channel and miss what is stored there.
 */
export const drenchKind = recordKind<DrenchTreatment>({
  modelName: 'QLApiDrenchTreatment',
  channel: 'TORV_DRENCHES_TREATMENTS',
  storedAs: 'TORV_DRENCH_TREATMENTS',
  methodName: 'upsertDrenchesTreatment',
  apiProperty: 'drenchesTreatments',
  localProperty: 'treatments',
  fallbacks: { ...mobFallbacks, animals: [], treatmentDoses: doseFallbacks },
  migrate: migrateDrenchTreatment,
  mergeRules: treatmentMerging,
  dependents: [[['drug'], drugDependents]],
});
