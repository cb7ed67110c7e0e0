import { migrateDryCowTreatment } from './data-migration';
import { type Named } from './herd-treatments/herd-treatment';
import { treatmentMerging } from './merge/merged-treatments';
import { mobBlanks, MobTreatment } from './herd-treatments/mob';
import { recordKind } from './record-kind';
import { texts } from './normalise';

/**
 * What a mob got when it was dried off: an antibiotic, a teat sealant or both. It ends as "Cleared", once the milk is
 * clear.
 */
export class DryCowTreatment extends MobTreatment {
  /** The antibiotic; without a name when there was only a sealant. */
  override drug: Named = {};
  override milkingWithholdingType = 'Days';

  // The form that records the treatment fills these in.
  declare teatSealant?: string;
  /** Says which sealant it was when it is "Other". */
  declare otherTeatSealantDetail?: string;
  /** In milkings. */
  declare onceCalvedMilkingWithholdingPeriod?: number | null;
}

export const dryCowKind = recordKind<DryCowTreatment>({
  modelName: 'QLApiDryCowTreatment',
  channel: 'TORV_DRY_COW_TREATMENTS',
  methodName: 'upsertDryCowTreatment',
  apiProperty: 'dryCowTreatments',
  localProperty: 'treatments',
  fallbacks: { ...mobBlanks, animals: [], ...texts('teatSealant', 'otherTeatSealantDetail') },
  migrate: migrateDryCowTreatment,
  mergeRules: treatmentMerging,
});
