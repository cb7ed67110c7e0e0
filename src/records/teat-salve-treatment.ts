import { type Named } from './herd-treatments/herd-treatment';
import { treatmentMerging } from './merge/merged-treatments';
import { mobFallbacks, MobTreatment } from './herd-treatments/mob';
import { recordKind } from './record-kind';
import { texts } from './normalise';

/** A spray, salve or ointment that a mob's teats get from `treatmentStartDate` until `lastTreatmentDate`. */
export class TeatSalveTreatment extends MobTreatment {
  // The form that records the treatment fills these in.
  declare reasonForUse: Named;
  /** The reason in the user's own words, if `reasonForUse` is "Other". */
  declare otherReasonForUse?: string;
}

export const teatSalveKind = recordKind<TeatSalveTreatment>({
  modelName: 'QLApiTeatSalveTreatment',
  channel: 'TORV_TEAT_SALVE_TREATMENTS',
  methodName: 'upsertTeatSalveTreatment',
  apiProperty: 'teatSalveTreatments',
  localProperty: 'treatments',
  fallbacks: { ...mobFallbacks, reasonForUse: texts('name'), ...texts('otherReasonForUse') },
  mergeRules: treatmentMerging,
  dependents: [[['drug'], ['amountPerDose', 'treatmentAmountType']]],
});
