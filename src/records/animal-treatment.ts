import { type HalfDay, type Moment } from '@/core/dates/time';

import { migrateGenericTreatment } from './data-migration';
import { type FarmReference, FeedObjectBase, type AnyRecord } from './feed-object-base';
import {
  doseFallbacks,
  HerdTreatment,
  type Named,
  treatmentFallbacks,
  type TreatmentDose,
} from './herd-treatments/herd-treatment';
import { treatmentMerging } from './merge/merged-treatments';
import { hasOtherOutcomeStatus, hasStayed, isAnimalTreatment } from './herd-treatments/outcomes';
import { getMeatWithholdingClearByDate } from './herd-treatments/withholding';
import { recordKind } from './record-kind';
import { halfDay, ownFarm, type PromisedFallbacks, texts } from './normalise';

/** An animal, and the farm that the record belongs to. */
export interface AnimalReference {
  farm: FarmReference;
  /** The farm's own number of a cow, her birth id "ABCD-19-123", or both. Imported records may have neither. */
  animal: { animalCode?: string | null; birthId?: string | null };
}

/** The settings of a drug that are entered and changed together. */
export interface TreatmentDoseSettings {
  amountPerDose?: number | null;
  /** "bag", "cap", "gram", "mg", "ml", "tab" or "Tube(s)" */
  treatmentAmountType?: string | null;
  numberOfDoses?: number;
  treatmentInterval?: string | null;
}

/** One cow's treatment for a disease. */
export class AnimalTreatment extends HerdTreatment {
  animalKestrow: AnimalReference;
  /** "Left Front", "Left Back", "Right Front", "Right Back" */
  affectedAreas: string[] = [];
  disease: Named = { name: null };
  treatmentDoses: TreatmentDose[] = [];
  treatmentInterval: string | null = null;

  // The form that records the treatment fills these in.
  declare extendWhpBy24Hrs?: string | null;
  declare otherDiseaseDetail?: string;
  declare notes?: string;
  /** When and by whom the doses were last planned. Later treatments with the same drug begin with the newest plan. */
  declare treatmentDefaultsLastUpdatedDate?: Moment;
  declare treatmentDefaultsLastUpdatedUser?: number;

  // How it ended.
  declare threeTitter?: 'Yes' | 'No';
  declare otherOutcomeDate?: HalfDay;
  declare otherOutcomeDetail?: string | null;
  declare ageOfCowAtDeath?: string | null;

  /** Where the record was imported from. */
  declare externalProvider?: string;

  // Only if it began as the record of a sick animal.
  declare outcome?: string;
  declare outcomeDate?: HalfDay;
  declare observedDate?: HalfDay;

  constructor(farmId?: number) {
    super();
    this.animalKestrow = animalOf(farmId);
  }

  /**
   * Turns the record of a sick animal into a treatment. It keeps its identity, so that the treatment replaces it when
   * it is saved.
   */
  static fromSickAndDiseased(record: SickAndDiseasedRecord, date: Moment): AnimalTreatment {
    const nothingYet = {
      treatmentInterval: null,
      administeredBy: null,
      treatmentAmountType: null,
      method: null,
      lastChanged: null,
      lastTreatmentDate: null,
      returnedToVATDate: null,
      clearedDate: null,
    };
    return {
      ...structuredClone(record),
      outcome: 'Treatment Added',
      outcomeDate: date,
      status: 'Treating',
      drug: { name: null },
      treatmentDoses: [],
      ...nothingYet,
    } as unknown as AnimalTreatment;
  }
}

/**
 * An animal that was found sick or dead. Stored in the same collection as treatments: these have no `outcome`, or
 * "Treatment Added" if they began as such a record. Then the record is in both lists.
 */
export class SickAndDiseasedRecord extends FeedObjectBase {
  active = true;
  animalKestrow: AnimalReference;
  affectedAreas: string[] = [];
  disease: Named = { name: null };
  /** "Sick", until it is known what became of the animal. */
  outcome = 'Sick';

  declare outcomeDate?: HalfDay;
  declare outcomeDetail?: string | null;
  declare ageOfCowAtDeath?: string | null;
  declare observedDate: HalfDay;
  /** The day on which the animal left the herd. */
  declare separationDate: HalfDay | null;
  declare otherDiseaseDetail: string;
  declare lastUpdatedUser?: number;
  declare lastUpdatedDate?: Moment;

  constructor(farmId?: number) {
    super();
    this.animalKestrow = animalOf(farmId);
  }
}

function animalOf(farmId: number | null = null): AnimalReference {
  return { farm: { id: null, idFarmLogical: farmId }, animal: { animalCode: null } };
}

const sickAnimal = {
  animalKestrow: { farm: ownFarm, animal: texts('animalCode', 'birthId') },
  affectedAreas: [],
  disease: texts('name'),
  observedDate: (value, record) => {
    const { separationDate, outcomeDate, lastUpdatedDate } = record as SickAndDiseasedRecord;
    return halfDay(value ?? separationDate ?? outcomeDate ?? lastUpdatedDate, record);
  },
  separationDate: halfDay,
  outcomeDate: halfDay,
  ...texts('otherDiseaseDetail'),
} satisfies PromisedFallbacks<SickAndDiseasedRecord>;
const animalTreatment: PromisedFallbacks<AnimalTreatment> = {
  ...sickAnimal,
  observedDate: halfDay,
  ...treatmentFallbacks,
  treatmentDoses: doseFallbacks,
  otherOutcomeDate: halfDay,
  ...texts('notes', 'otherOutcomeDetail'),
};

type TreatmentRecord = AnimalTreatment | SickAndDiseasedRecord;

/** Other treatments of the cow ask for it until then. One that can't be read, as it came, stays among the open ones. */
function mayWithholdMeat(treatment: AnimalTreatment): boolean {
  if (!treatment.meatWithholdingPeriod) return false;
  const doses = treatment.treatmentDoses ?? [];
  const isReadable = Array.isArray(doses) && doses.every(Boolean);
  return !isReadable || !(getMeatWithholdingClearByDate(treatment) <= Date.now());
}

/** How a drug is given and what is withheld after it. */
export const drugPlan = [
  ...(['amountPerDose', 'treatmentAmountType', 'numberOfDoses', 'treatmentInterval', 'method'] as const),
  ...(['milkingWithholdingPeriod', 'milkingWithholdingType', 'milkingFrequency'] as const),
  ...(['extendWhpBy24Hrs', 'meatWithholdingPeriod', 'administeredBy'] as const),
] as const;

export const treatmentKind = recordKind<TreatmentRecord>({
  modelName: 'QLApiTreatment',
  channel: 'TORV_GENERIC_TREATMENTS',
  methodName: 'upsertAnimalTreatment',
  methodNameBatch: 'upsertAnimalTreatments',
  apiProperty: 'animalTreatments',
  getFarmId: ({ animalKestrow }) => animalKestrow.farm.idFarmLogical!,
  fallbacks: (record) => (isAnimalTreatment(record as TreatmentRecord) ? animalTreatment : sickAnimal),
  migrate: migrateGenericTreatment,
  mergeRules: treatmentMerging,
  dependents: [
    [['status', 'outcome'], ['ageOfCowAtDeath']],
    [['drug'], drugPlan],
  ],
  settling: {
    version: 43,
    isSettled: (record) => {
      if (record.active === false) return true;
      const animal = record as TreatmentRecord;
      if (!isAnimalTreatment(animal)) return animal.outcome !== 'Sick';
      if (hasStayed(animal) && animal.milkingWithholdingPeriod) return false;
      if (mayWithholdMeat(animal)) return false;
      return animal.status === 'Completed' || hasOtherOutcomeStatus(animal);
    },
    /** One record for each pair of number and birth id: other records may name the same cow by only one of them. */
    abridge: (settled) => {
      const cows = new Map<string, AnyRecord>();
      for (const record of settled as readonly TreatmentRecord[]) {
        const { animalCode, birthId } = record.animalKestrow?.animal ?? {};
        if (!animalCode || !birthId || record.active === false || !isAnimalTreatment(record)) continue;
        const { externalGUID, active, status, animalKestrow } = record;
        cows.set(`${animalCode} ${birthId}`, { externalGUID, active, status, animalKestrow } as AnyRecord);
      }
      return [...cows.values()];
    },
  },
});
