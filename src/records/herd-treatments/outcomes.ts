import { type AnimalTreatment, type SickAndDiseasedRecord } from '../animal-treatment';

/** How a treatment can end but for the animal's return to the vat. */
export const otherOutcomes = [
  'Dried Off',
  'Sold',
  'Pet Food',
  'Culled',
  'Collected Dead',
  'Buried on Farm',
  'Other',
] as const;

interface Ended {
  status: string;
  otherOutcomeDate?: number;
  otherOutcomeDetail?: string | null;
  returnedToVATDate?: number | null;
}

export function hasOtherOutcomeStatus({ status }: Ended): boolean {
  return (otherOutcomes as readonly string[]).includes(status);
}

/** She is still on the farm, where her milk may go into the vat too early. */
export function hasStayed({ status }: Ended): boolean {
  return status === 'Dried Off' || status === 'Other';
}

/** "Returned to Vat", "Sold", or what was written about another outcome. */
export function getFormattedCompletedStatus({ status, otherOutcomeDetail }: Ended): string {
  if (status === 'Completed') return 'Returned to Vat';
  return (status === 'Other' && otherOutcomeDetail) || status;
}

export function getCompletedDate(treatment: Ended): number | null | undefined {
  return hasOtherOutcomeStatus(treatment) ? treatment.otherOutcomeDate : treatment.returnedToVATDate;
}

/** A finding that became a treatment is one. */
export function isAnimalTreatment(
  record: AnimalTreatment | SickAndDiseasedRecord,
): record is AnimalTreatment {
  return !record.outcome || record.outcome === 'Treatment Added';
}
