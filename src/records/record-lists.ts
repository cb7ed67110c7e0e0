import {
  type AgrichemicalApplication,
  type AgrichemicalApplicationV2,
  earlierSprayKind,
  sprayKind,
} from './agrichemical-application';
import { type AnimalTreatment, type SickAndDiseasedRecord, treatmentKind } from './animal-treatment';
import { drenchKind } from './drench-treatment';
import { drugCabinetKind } from './drug-cabinet-entry';
import { dryCowKind } from './dry-cow-treatment';
import { feedKind } from './feed-application';
import { feedDocketKind } from './feed-docket';
import { feedKeys } from './feed-keys';
import { type AnyRecord } from './feed-object-base';
import { fepActionKind } from './fep-action';
import { fertiliserKind } from './fertiliser-application';
import { isAnimalTreatment } from './herd-treatments/outcomes';
import { mhcMonthKind } from './mhc-month-data';
import { paddockKind } from './paddock';
import { paddockNoteKind } from './paddock-note';
import {
  agrichemicalCabinetKind,
  agrichemicalProductKind,
  feedCabinetKind,
  feedProductKind,
  fertiliserCabinetKind,
  fertiliserProductKind,
} from './products';
import { type ModelName, type RecordKind } from './record-kind';
import { teatSalveKind } from './teat-salve-treatment';
import { vaccineKind } from './vaccine-treatment';

/** A list that pages can load: the records of one kind, or some of them. */
export interface RecordList<T extends AnyRecord = AnyRecord> {
  readonly kind: RecordKind<T>;
  keep?(record: T): boolean;
  readonly includeInactive?: boolean;
  readonly includeWithoutGUID?: boolean;
  /** The storage key of the co-operative's own products. They are listed before the farm's. */
  readonly catalogue?: string;
}

const list = <T extends AnyRecord>(
  kind: RecordKind<T>,
  choice: Omit<RecordList<T>, 'kind'> = {},
): RecordList<T> => ({ kind, ...choice });

/**
 * All lists of farms' records. By its name, a list is downloaded, stored, sent and loaded: `live('paddocks', …)`,
 * `farmService.load('paddocks')`, `farmService.save('paddocks', edit)`.
 */
export const recordLists = {
  animalTreatments: list<AnimalTreatment>(treatmentKind, { keep: isAnimalTreatment }),
  sickAndDiseased: list<SickAndDiseasedRecord>(treatmentKind, { keep: ({ outcome }) => !!outcome }),
  animalTreatmentsOrSickAndDiseased: list(treatmentKind),
  drugCabinetEntries: list(drugCabinetKind),
  productCabinetEntries: list(fertiliserCabinetKind),
  feedProductCabinetEntries: list(feedCabinetKind),
  agrichemicalProductCabinetEntries: list(agrichemicalCabinetKind),
  agrichemicalApplications: list<AgrichemicalApplication>(earlierSprayKind),
  agrichemicalApplicationsV2: list<AgrichemicalApplicationV2>(sprayKind),
  fertiliserApplications: list(fertiliserKind),
  feedApplications: list(feedKind),
  dryCowTreatments: list(dryCowKind),
  teatSalveTreatments: list(teatSalveKind),
  drenchTreatments: list(drenchKind),
  vaccineTreatments: list(vaccineKind),
  /** Only months with entries. */
  mhcFarmData: list(mhcMonthKind, { includeInactive: true, includeWithoutGUID: true }),
  paddocks: list(paddockKind),
  /** Including removed ones, which records still refer to. */
  allPaddocks: list(paddockKind, { includeInactive: true }),
  /** Of all paddocks. For one of them, use `loadPaddockNotes`. */
  allPaddockNotes: list(paddockNoteKind),
  feedDockets: list(feedDocketKind, {
    keep: ({ cancelled }) => cancelled !== true,
    includeInactive: true,
    includeWithoutGUID: true,
  }),
  fepActions: list(fepActionKind, {
    keep: ({ sourceStatus }) => sourceStatus !== 'Cancelled',
    includeWithoutGUID: true,
  }),
  fertiliserProductsCustom: list(fertiliserProductKind),
  feedProductsCustom: list(feedProductKind),
  agrichemicalProductsCustom: list(agrichemicalProductKind),
  // All products that a record can refer to: the co-operative's, including withdrawn ones, and the farm's own.
  fertiliserProducts: list(fertiliserProductKind, { catalogue: feedKeys.TORV_FERTILISER_PRODUCTS }),
  feedProducts: list(feedProductKind, { catalogue: feedKeys.TORV_FEED_PRODUCTS }),
  agrichemicalProducts: list(agrichemicalProductKind, {
    catalogue: feedKeys.TORV_AGRICHEMICAL_PRODUCTS_GLOBAL,
  }),
};

type RecordLists = typeof recordLists;
export type RecordListName = keyof RecordLists;
export type RecordsOf<Name extends RecordListName> =
  RecordLists[Name] extends RecordList<infer T> ? T[] : never;

export type RecordsNamed<Name extends RecordListName> = { readonly [N in Name]: RecordsOf<N> };

export function kindOf(list: RecordListName): RecordKind {
  return recordLists[list].kind;
}

/** By the server's names. */
export const recordKinds: ReadonlyMap<string, RecordKind> = new Map(
  (Object.keys(recordLists) as RecordListName[]).map(kindOf).map((kind) => [kind.modelName, kind]),
);

declare module '@/core/events/topics' {
  interface Topics {
    /** Records of these kinds were saved. */
    'record:updated': [modelNames: readonly ModelName[]];
    /** The user has added a record to this list. */
    'record:added': [listName: RecordListName];
  }
}
