import { nameOr } from '@/core/texts/chosen';
import { lastGivenDose } from '@/records/herd-treatments/doses';
import { type HerdTreatment, type WithheldCourse } from '@/records/herd-treatments/herd-treatment';

type Treatment = HerdTreatment & WithheldCourse;

/** Whether a form still names the drug of which a dose was given before it was opened. */
export function isGivenDrug(
  treatment: Treatment | undefined,
  { drug, otherDrugDetail }: Partial<Pick<Treatment, 'drug' | 'otherDrugDetail'>>,
): boolean {
  if (!treatment || !lastGivenDose(treatment)) return false;
  return nameOr(drug, otherDrugDetail) === nameOr(treatment.drug, treatment.otherDrugDetail);
}
