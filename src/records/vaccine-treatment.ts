import { type HalfDay, type Now } from '@/core/dates/time';

import { isAllDosesGiven, lastGiven } from './herd-treatments/doses';
import { doseFallbacks, isTreating, type TreatmentDose } from './herd-treatments/herd-treatment';
import { treatmentMerging } from './merge/merged-treatments';
import { mobFallbacks, MobTreatment } from './herd-treatments/mob';
import { returnsAfter, type VatTreatment } from './herd-treatments/return-to-vat';
import { endOfTreatment } from './herd-treatments/withholding';
import { recordKind } from './record-kind';

/** A vaccine, vitamin or mineral that a mob got in a single dose. No milk or meat is withheld. */
export class VaccineTreatment extends MobTreatment {
  treatmentDoses: TreatmentDose[] = [];
  treatmentInterval: string | null = null;
  override method = 'Intra-muscular';
  override numberOfDoses = 1;
  /** The half-day of the dose, as the server expects it. When the mob was back in the vat, `returnsOf` tells. */
  override returnedToVATDate: HalfDay | null = null;
}

/** Imported records may have `numberOfDoses` 0, and await none. */
export function awaitingDose(vaccines: readonly VaccineTreatment[]): VaccineTreatment[] {
  return vaccines.filter((vaccine) => !isAllDosesGiven(vaccine));
}

/**
 * Tells when a mob that gets a vaccine is back in the vat. Nothing is withheld for it, but another treatment may withhold the
 * mob.
 */
export function returnsOf(treatments: readonly VatTreatment[], now: Now) {
  const returnAfter = returnsAfter(treatments, now);
  return (vaccine: VaccineTreatment) => {
    const end = isTreating(vaccine) ? endOfTreatment(vaccine, now) : vaccine.returnedToVATDate;
    const date = end && returnAfter(vaccine, end);
    const isToCome = isTreating(vaccine) || (!!date && date > now.time);
    return { date, isToCome, text: isToCome ? 'Estimated Return to Vat' : 'Returned to Vat' };
  };
}

/** Ends the treatment with its dose. */
export function returnWithDose(vaccine: VaccineTreatment): void {
  const date = lastGiven(vaccine) ?? null;
  vaccine.lastTreatmentDate = date;
  vaccine.returnedToVATDate = date;
  vaccine.status = 'Completed';
}

/** The fields of an amount that are entered and changed together. */
export type VaccineDoseSettings = Pick<VaccineTreatment, 'amountPerDose' | 'treatmentAmountType'>;

export const vaccineKind = recordKind<VaccineTreatment>({
  modelName: 'QLApiVaccineTreatment',
  channel: 'TORV_VACCINE_TREATMENTS',
  methodName: 'upsertVaccineTreatment',
  apiProperty: 'vaccineTreatments',
  localProperty: 'treatments',
  fallbacks: { ...mobFallbacks, animals: [], treatmentDoses: doseFallbacks },
  /** Merges of earlier versions could keep the dose of another phone, but not the status that came with it. */
  migrate(vaccine: VaccineTreatment) {
    if (isTreating(vaccine) && isAllDosesGiven(vaccine) && lastGiven(vaccine)) returnWithDose(vaccine);
  },
  mergeRules: treatmentMerging,
  dependents: [[['drug'], ['amountPerDose', 'treatmentAmountType', 'method']]],
});
