import { migrateDryCowTreatment } from './data-migration';
import { type Named } from './herd-treatments/herd-treatment';
import { treatmentMerging } from './merge/merged-treatments';
import { mobFallbacks, MobTreatment } from './herd-treatments/mob';
import { recordKind } from './record-kind';
import { asItIs, texts } from './normalise';

/**
 * What a mob got when it was dried off: an antibiotic, a teat sealant or both. Its last status is "Cleared", when the
 * milk is clear.
 */
export class DryCowTreatment extends MobTreatment {
  /** The antibiotic; `{}` if there was only a sealant. */
  override drug: Named = {};
  override milkingWithholdingType = 'Days';

  // The form that records the treatment fills these in.
  declare teatSealant?: string;
  /** Which sealant it was, if `teatSealant` is "Other". */
  declare otherTeatSealantDetail?: string;
  /** In milkings. */
  declare onceCalvedMilkingWithholdingPeriod?: number | null;
}

/** With another antibiotic or sealant, these are entered anew. */
export const dryCowPeriods = [
  'milkingWithholdingPeriod',
  'onceCalvedMilkingWithholdingPeriod',
  'meatWithholdingPeriod',
] as const;

export const dryCowKind = recordKind<DryCowTreatment>({
  modelName: 'QLApiDryCowTreatment',
  channel: 'TORV_DRY_COW_TREATMENTS',
  methodName: 'upsertDryCowTreatment',
  apiProperty: 'dryCowTreatments',
  localProperty: 'treatments',
  fallbacks: {
    ...mobFallbacks,
    active: asItIs,
    animals: [],
    ...texts('teatSealant', 'otherTeatSealantDetail'),
  },
  migrate: migrateDryCowTreatment,
  mergeRules: treatmentMerging,
  dependents: [[['drug', 'teatSealant'], dryCowPeriods]],
});
