import { type HalfDay, type Moment } from '@/core/dates/time';
import { sortedBy } from '@/core/lists/sorted-by';
import { AnimalTreatment, type TreatmentDoseSettings } from '@/records/animal-treatment';
import { type MilkWithholding } from '@/records/herd-treatments/herd-treatment';
import { isWithholding } from '@/records/herd-treatments/stages';

import { type AnimalCard } from './animal-card';

const planFields = [
  ...(['amountPerDose', 'treatmentAmountType', 'numberOfDoses', 'treatmentInterval', 'method'] as const),
  ...(['milkingWithholdingPeriod', 'milkingWithholdingType', 'milkingFrequency'] as const),
  ...(['extendWhpBy24Hrs', 'meatWithholdingPeriod', 'administeredBy'] as const),
];

/** How a drug is given and what is withheld after it: the same for most cows that get the drug. */
export interface TreatmentPlan extends TreatmentDoseSettings, MilkWithholding {
  method?: string | null;
  meatWithholdingPeriod?: number | null;
  administeredBy?: string | null;
}

/** What the form holds besides the cows, as the records will hold it. */
export interface TreatmentDraft extends TreatmentPlan {
  disease?: { name: string | null };
  otherDiseaseDetail?: string | null;
  drug?: { name: string | null };
  otherDrugDetail?: string | null;
  treatmentStartDate?: HalfDay;
  notes?: string;
}

/** When and by whom a plan was set. */
export interface PlanStamp {
  treatmentDefaultsLastUpdatedDate: Moment;
  treatmentDefaultsLastUpdatedUser: number;
}

/** All of the plan's fields, so that it takes the place of another one. */
export function planOf(treatment: TreatmentPlan): TreatmentPlan {
  return Object.fromEntries(planFields.map((field) => [field, treatment[field]]));
}

export function draftOf(treatment: AnimalTreatment): TreatmentDraft {
  const { disease, otherDiseaseDetail, drug, otherDrugDetail, treatmentStartDate, notes } = treatment;
  const details = { disease, otherDiseaseDetail, drug, otherDrugDetail, treatmentStartDate, notes };
  return { ...details, ...planOf(treatment) };
}

const usualPlans: Readonly<Record<string, TreatmentPlan>> = {
  'Injectable Antibiotics': { treatmentAmountType: 'ml' },
  'Anti-inflammatory Drugs': { treatmentAmountType: 'ml' },
  'Intra-uterine Antibiotics': { method: 'Intra-uterine' },
  'Teat Salves/Ointments': { method: 'Topical' },
  'Teat Sprays': { method: 'Topical' },
};

/** Another drug needs another plan: nothing of the old one stays. */
export function withDrug(draft: TreatmentDraft, name: string, category: string): TreatmentDraft {
  const before = draft.drug?.name;
  if (name === before) return draft;
  return { ...draft, ...(before && planOf({})), ...usualPlans[category], drug: { name } };
}

/** Besides what the form's own fields demand. */
export function isPlanComplete(draft: TreatmentDraft): boolean {
  const { amountPerDose, method, milkingWithholdingPeriod, administeredBy } = draft;
  return !!amountPerDose && !!method && milkingWithholdingPeriod != null && !!administeredBy;
}

/** The treatment with the newest plan for a drug. */
export function lastTreatmentWith(
  drug: string | null | undefined,
  treatments: readonly AnimalTreatment[],
): AnimalTreatment | undefined {
  if (!drug || drug === 'Other') return undefined;
  return sortedBy(
    treatments.filter((treatment) => treatment.drug?.name === drug),
    ({ treatmentDefaultsLastUpdatedDate, lastUpdatedDate }) => [
      treatmentDefaultsLastUpdatedDate ?? 0,
      lastUpdatedDate ?? 0,
    ],
  ).at(-1);
}

export function newTreatments(
  draft: TreatmentDraft,
  cows: readonly AnimalCard[],
  farmId: number,
  stamp: PlanStamp,
): AnimalTreatment[] {
  return cows.map((cow) => {
    const treatment = new AnimalTreatment(farmId);
    treatment.externalGUID = cow.externalGUID;
    putCow(treatment, cow);
    return Object.assign(treatment, draft, stamp);
  });
}

/**
 * Puts the form onto a record as it is stored now. Drug and plan are touched only when they were changed on the form:
 * somebody else may have gone on with one more dose.
 */
export function putChanges(
  stored: AnimalTreatment,
  opened: AnimalTreatment,
  draft: TreatmentDraft,
  cow: AnimalCard,
  stamp: PlanStamp,
): void {
  const { disease, otherDiseaseDetail, treatmentStartDate, notes, drug, otherDrugDetail } = draft;
  Object.assign(stored, { disease, otherDiseaseDetail, treatmentStartDate, notes });
  putCow(stored, cow);

  const isPlanChanged = planFields.some((field) => draft[field] !== opened[field]);
  const isDrugChanged = drug?.name !== opened.drug?.name || otherDrugDetail !== opened.otherDrugDetail;
  if (isPlanChanged && isWithholding(stored) && draft.numberOfDoses! > stored.numberOfDoses) {
    stored.status = 'Treating';
    stored.lastTreatmentDate = null;
  }
  if (isPlanChanged || isDrugChanged) Object.assign(stored, { drug, otherDrugDetail }, planOf(draft));
  if (isPlanChanged) Object.assign(stored, stamp);
}

function putCow(treatment: AnimalTreatment, { animalCode, birthId, areasAffected }: AnimalCard) {
  treatment.animalKestrow.animal = { animalCode: animalCode || null, birthId: birthId || null };
  treatment.affectedAreas = [...areasAffected];
}
