import { type AnimalTreatment } from '@/records/animal-treatment';
import { nameOr } from '@/records/herd-treatments/texts';

type Described = Pick<AnimalTreatment, 'disease' | 'otherDiseaseDetail'>;

/** What a list calls a disease. */
export function diseaseText({ disease, otherDiseaseDetail }: Described): string {
  return nameOr(disease, otherDiseaseDetail) || '--';
}

export function drugText({ drug, otherDrugDetail }: AnimalTreatment): string {
  return nameOr(drug, otherDrugDetail) || '--';
}
