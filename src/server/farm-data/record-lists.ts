import {
  type AgrichemicalApplication,
  type AgrichemicalApplicationV2,
} from '@/records/agrichemical-application';
import {
  type AnimalTreatment,
  isAnimalTreatment,
  type SickAndDiseasedRecord,
} from '@/records/animal-treatment';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type DrugCabinetEntry } from '@/records/drug-cabinet-entry';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';
import { type FeedApplication } from '@/records/feed-application';
import { type DefinitionName } from '@/records/feed-definition.service';
import { type FeedDocket } from '@/records/feed-docket';
import { feedKeys } from '@/records/feed-keys';
import { type FeedRecord } from '@/records/feed-object-base';
import { type FepAction } from '@/records/fep-action';
import { type FertiliserApplication } from '@/records/fertiliser-application';
import { type MhcMonthData } from '@/records/mhc-month-data';
import { type Paddock } from '@/records/paddock';
import { type PaddockNote } from '@/records/paddock-note';
import {
  type AgrichemicalProduct,
  type FeedProduct,
  type FertiliserProduct,
  type ProductCabinetEntry,
} from '@/records/products';
import { type TeatSalveTreatment } from '@/records/teat-salve-treatment';
import { type VaccineTreatment } from '@/records/vaccine-treatment';

/** The records of one kind that pages ask for. */
export interface RecordList<T extends FeedRecord> {
  readonly definition: DefinitionName;
  keep?(record: T): boolean;
  readonly includeInactive?: boolean;
  readonly includeWithoutGUID?: boolean;
  /** The key of the co-operative's own products, which come before the farm's. */
  readonly catalogue?: string;
}

const list = <T extends FeedRecord>(
  definition: DefinitionName,
  choice: Omit<RecordList<T>, 'definition'> = {},
): RecordList<T> => ({ definition, ...choice });

/**
 * `FarmService` has a loader for each of these (`paddocks`: `loadPaddocks`), and `live` takes their names.
 * A subject names the shape of its records here: `list<DrenchTreatment>(…)`.
 */
export const recordLists = {
  animalTreatments: list<AnimalTreatment>('FEED_OBJECT_GENERIC_TREATMENT', { keep: isAnimalTreatment }),
  sickAndDiseased: list<SickAndDiseasedRecord>('FEED_OBJECT_GENERIC_TREATMENT', {
    keep: ({ outcome }) => !!outcome,
  }),
  animalTreatmentsOrSickAndDiseased: list<AnimalTreatment | SickAndDiseasedRecord>(
    'FEED_OBJECT_GENERIC_TREATMENT',
  ),
  drugCabinetEntries: list<DrugCabinetEntry>('FEED_OBJECT_DRUG_CABINET_ENTRY'),
  productCabinetEntries: list<ProductCabinetEntry>('FEED_OBJECT_PRODUCT_CABINET_ENTRY'),
  feedProductCabinetEntries: list<ProductCabinetEntry>('FEED_OBJECT_FEED_PRODUCT_CABINET_ENTRY'),
  agrichemicalProductCabinetEntries: list<ProductCabinetEntry>(
    'FEED_OBJECT_AGRICHEMICAL_PRODUCT_CABINET_ENTRY',
  ),
  agrichemicalApplications: list<AgrichemicalApplication>('FEED_OBJECT_AGRICHEMICAL_APPLICATION'),
  agrichemicalApplicationsV2: list<AgrichemicalApplicationV2>('FEED_OBJECT_AGRICHEMICAL_APPLICATION_V2'),
  fertiliserApplications: list<FertiliserApplication>('FEED_OBJECT_FERTILISER_APPLICATION'),
  feedApplications: list<FeedApplication>('FEED_OBJECT_FEED_APPLICATION'),
  dryCowTreatments: list<DryCowTreatment>('FEED_OBJECT_DRY_COW_TREATMENT'),
  teatSalveTreatments: list<TeatSalveTreatment>('FEED_OBJECT_TEAT_SALVE_TREATMENT'),
  drenchTreatments: list<DrenchTreatment>('FEED_OBJECT_DRENCH_TREATMENT'),
  vaccineTreatments: list<VaccineTreatment>('FEED_OBJECT_VACCINE_TREATMENT'),
  /** The months in which something was recorded. */
  mhcFarmData: list<MhcMonthData>('FEED_OBJECT_MHC_RECORD', {
    includeInactive: true,
    includeWithoutGUID: true,
  }),
  paddocks: list<Paddock>('FEED_OBJECT_PADDOCK'),
  /** Removed ones too: records go on naming them. */
  allPaddocks: list<Paddock>('FEED_OBJECT_PADDOCK', { includeInactive: true }),
  /** `loadPaddockNotes` loads those of one paddock. */
  allPaddockNotes: list<PaddockNote>('FEED_OBJECT_PADDOCK_NOTE'),
  feedDockets: list<FeedDocket>('FEED_OBJECT_FEED_DOCKET_READ_ONLY', {
    keep: ({ cancelled }) => cancelled !== true,
    includeInactive: true,
    includeWithoutGUID: true,
  }),
  fepActions: list<FepAction>('FEED_OBJECT_FEP_ACTION', {
    keep: ({ sourceStatus }) => sourceStatus !== 'Cancelled',
    includeWithoutGUID: true,
  }),
  fertiliserProductsCustom: list<FertiliserProduct>('FEED_OBJECT_FERTILISER_PRODUCT_CUSTOM'),
  feedProductsCustom: list<FeedProduct>('FEED_OBJECT_FEED_PRODUCT_CUSTOM'),
  agrichemicalProductsCustom: list<AgrichemicalProduct>('FEED_OBJECT_AGRICHEMICAL_PRODUCT_CUSTOM'),
  // All that a record can name: the co-operative's products, also those that it has withdrawn, and the farm's own.
  fertiliserProducts: list<FertiliserProduct>('FEED_OBJECT_FERTILISER_PRODUCT_CUSTOM', {
    catalogue: feedKeys.TORV_FERTILISER_PRODUCTS,
  }),
  feedProducts: list<FeedProduct>('FEED_OBJECT_FEED_PRODUCT_CUSTOM', {
    catalogue: feedKeys.TORV_FEED_PRODUCTS,
  }),
  agrichemicalProducts: list<AgrichemicalProduct>('FEED_OBJECT_AGRICHEMICAL_PRODUCT_CUSTOM', {
    catalogue: feedKeys.TORV_AGRICHEMICAL_PRODUCTS_GLOBAL,
  }),
};

type RecordLists = typeof recordLists;
export type RecordListName = keyof RecordLists;
export type RecordsOf<Name extends RecordListName> =
  RecordLists[Name] extends RecordList<infer T> ? T[] : never;

/** Several lists, by their names. */
export type RecordsNamed<Name extends RecordListName> = { readonly [N in Name]: RecordsOf<N> };

export type RecordLoaders = {
  [Name in RecordListName as `load${Capitalize<Name>}`]: (
    includeInactive?: boolean,
  ) => Promise<RecordsOf<Name>>;
};

export function loaderOf(list: RecordListName): keyof RecordLoaders {
  return `load${list[0].toUpperCase()}${list.slice(1)}` as keyof RecordLoaders;
}
