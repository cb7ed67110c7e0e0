import { nameOr } from '@/core/texts/chosen';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { doseAmount } from '@/features/herd-treatments/texts';

type Described = Pick<AnimalTreatment, 'disease' | 'otherDiseaseDetail'>;

/** What a list calls a disease. */
export function getFormattedDiseaseName({ disease, otherDiseaseDetail }: Described): string {
  return nameOr(disease, otherDiseaseDetail) || '--';
}

/** The same on a page of her own, where "Other" says at least that somebody has chosen it. */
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
