import { keepUnlessRemoved } from './data-migration';
import { isAllDosesGiven, lastGivenDose } from './herd-treatments/doses';
import { type TreatmentDose } from './herd-treatments/herd-treatment';
import { treatmentMerging } from './merge/merged-treatments';
import { mobBlanks, MobTreatment } from './herd-treatments/mob';
import { isTreating } from './herd-treatments/stages';
import { recordKind } from './record-kind';

/** A vaccine, vitamin or mineral given to a mob, in one dose. Nothing is withheld after it. */
export class VaccineTreatment extends MobTreatment {
  treatmentDoses: TreatmentDose[] = [];
  treatmentInterval: string | null = null;
  override method = 'Intra-muscular';
  override numberOfDoses = 1;
}

/** Records from elsewhere may say that no dose is to be given at all. */
export function awaitingDose(vaccines: readonly VaccineTreatment[]): VaccineTreatment[] {
  return vaccines.filter((vaccine) => !isAllDosesGiven(vaccine));
}

/** The mob is treated, and its milk goes into the vat again, with the dose that it got. */
export function returnWithDose(vaccine: VaccineTreatment): void {
  const date = lastGivenDose(vaccine) ?? null;
  vaccine.lastTreatmentDate = date;
  vaccine.returnedToVATDate = date;
  vaccine.status = 'Completed';
}

/** How much each cow gets, as it is entered and changed together. */
export type VaccineDoseSettings = Pick<VaccineTreatment, 'amountPerDose' | 'treatmentAmountType'>;

export const vaccineKind = recordKind<VaccineTreatment>({
  modelName: 'QLApiVaccineTreatment',
  channel: 'TORV_VACCINE_TREATMENTS',
  methodName: 'upsertVaccineTreatment',
  apiProperty: 'vaccineTreatments',
  localProperty: 'treatments',
  fallbacks: { ...mobBlanks, animals: [], treatmentDoses: [] },
  /** Of two phones one gave the dose and the other changed something else: the dose was kept, but not what came of it. */
  migrate(vaccine: VaccineTreatment) {
    keepUnlessRemoved(vaccine);
    if (isTreating(vaccine) && isAllDosesGiven(vaccine) && lastGivenDose(vaccine)) returnWithDose(vaccine);
  },
  mergeRules: treatmentMerging,
});
