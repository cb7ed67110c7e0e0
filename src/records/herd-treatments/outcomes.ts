import { type AnimalTreatment, type SickAndDiseasedRecord } from '../animal-treatment';

/** Final statuses other than "Completed" (back to the vat). */
export const otherOutcomes = [
  'Dried Off',
  'Sold',
  'Pet Food',
  'Culled',
  'Collected Dead',
  'Buried on Farm',
  'Other',
] as const;

interface Closed {
  status: string;
  otherOutcomeDate?: number;
  otherOutcomeDetail?: string | null;
  returnedToVATDate?: number | null;
}

export function hasOtherOutcomeStatus({ status }: Closed): boolean {
  return (otherOutcomes as readonly string[]).includes(status);
}

/** True if the cow is still on the farm: her milk could go into the vat too early. */
export function hasStayed({ status }: Closed): boolean {
  return status === 'Dried Off' || status === 'Other';
}

/** "Returned to Vat", "Sold", or the text that was entered for another outcome. */
export function getFormattedCompletedStatus({ status, otherOutcomeDetail }: Closed): string {
  if (status === 'Completed') return 'Returned to Vat';
  return (status === 'Other' && otherOutcomeDetail) || status;
}

export function getCompletedDate(treatment: Closed): number | null | undefined {
  return hasOtherOutcomeStatus(treatment) ? treatment.otherOutcomeDate : treatment.returnedToVATDate;
}

/** Also true for a sick animal's record that became a treatment. */
export function isAnimalTreatment(
  record: AnimalTreatment | SickAndDiseasedRecord,
): record is AnimalTreatment {
  return !record.outcome || record.outcome === 'Treatment Added';
}
