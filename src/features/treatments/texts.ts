import { nameOr } from '@/core/texts/chosen';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { doseAmount } from '@/features/herd-treatments/texts';

type Described = Pick<AnimalTreatment, 'disease' | 'otherDiseaseDetail'>;

/** For lists. */
export function getFormattedDiseaseName({ disease, otherDiseaseDetail }: Described): string {
  return nameOr(disease, otherDiseaseDetail) || '--';
}

/** For a cow's own page: "Other" is shown if the disease wasn't described. */
export function diseaseText({ disease, otherDiseaseDetail }: Described): string {
  return nameOr(disease, otherDiseaseDetail) || disease.name || '';
}

export function drugText({ drug, otherDrugDetail }: AnimalTreatment): string {
  return nameOr(drug, otherDrugDetail) || '--';
}

/** "2 tubes of Orbacef" */
export function doseText(treatment: AnimalTreatment): string {
  return [doseAmount(treatment), drugText(treatment)].filter(Boolean).join(' of ');
}
