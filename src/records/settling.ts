import { type AnimalTreatment, isAnimalTreatment, type SickAndDiseasedRecord } from './animal-treatment';
import { type FeedRecord } from './feed-object-base';
import { hasOtherOutcomeStatus } from './herd-treatments/outcomes';

/**
 * A kind of which farms have thousands keeps records with which nothing is left to do apart from the open ones, so that
 * the app starts as quickly after ten years as in the first. Both rules see records as they are stored, before they are
 * made whole. Who changes a rule raises `appFeedVersion`: until all is stored by the new rules, the old order isn't
 * relied on.
 */
export interface Settling {
  isSettled(record: FeedRecord): boolean;
  /** What rules about the open records have to know of the settled ones, in as few and as short records as will do. */
  abridge(settled: readonly FeedRecord[]): FeedRecord[];
}

type TreatmentRecord = AnimalTreatment | SickAndDiseasedRecord;

export const treatmentSettling: Settling = {
  isSettled: (record) => {
    if (record.active === false) return true;
    const animal = record as TreatmentRecord;
    if (!isAnimalTreatment(animal)) return animal.outcome !== 'Sick';
    return animal.status === 'Completed' || hasOtherOutcomeStatus(animal);
  },
  /** Which number and which birth id are of the same cow: one record tells for all that name her by both. */
  abridge: (settled) => {
    const cows = new Map<string, FeedRecord>();
    for (const record of settled as readonly TreatmentRecord[]) {
      const { animalCode, birthId } = record.animalKestrow?.animal ?? {};
      if (!animalCode || !birthId || !record.active || !isAnimalTreatment(record)) continue;
      const { externalGUID, active, status, animalKestrow } = record;
      cows.set(`${animalCode} ${birthId}`, { externalGUID, active, status, animalKestrow } as FeedRecord);
    }
    return [...cows.values()];
  },
};
