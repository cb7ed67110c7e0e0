import { type AnimalTreatment } from '@/records/animal-treatment';
import { unitWord } from '@/records/herd-treatments/texts';

type Described = Pick<AnimalTreatment, 'disease' | 'otherDiseaseDetail'>;

/** What a list calls a disease. */
export function diseaseText({ disease, otherDiseaseDetail }: Described): string {
  return nameOr(disease, otherDiseaseDetail) || '--';
}

export function drugText({ drug, otherDrugDetail }: AnimalTreatment): string {
  return nameOr(drug, otherDrugDetail) || '--';
}

/** "10 ml" */
export function doseAmount({ amountPerDose, treatmentAmountType }: AnimalTreatment): string {
  return amountPerDose ? `${amountPerDose} ${unitWord(treatmentAmountType, amountPerDose)}` : '';
}

function nameOr(named: { name: string | null } | undefined, detail: string | undefined) {
  return named?.name && named.name !== 'Other' ? named.name : detail;
}
