import { type Named } from './herd-treatments/herd-treatment';
import { MobTreatment } from './herd-treatments/mob';

/** A spray, salve or ointment that a mob's teats get from `treatmentStartDate` until `lastTreatmentDate`. */
export class TeatSalveTreatment extends MobTreatment {
  // The form that records the treatment fills these in.
  declare reasonForUse: Named;
  /** The reason in the user's own words when it is "Other". */
  declare otherReasonForUse?: string;
}
