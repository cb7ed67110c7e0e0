import {
  type AnimalTreatment,
  isAnimalTreatment,
  type SickAndDiseasedRecord,
} from '@/records/animal-treatment';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type DrugCabinetEntry } from '@/records/drug-cabinet-entry';
import { type DefinitionName } from '@/records/feed-definition.service';
import { type FeedRecord } from '@/records/feed-object-base';

/** The records of one kind that pages ask for. */
export interface RecordList<T extends FeedRecord> {
  readonly definition: DefinitionName;
  keep?(record: T): boolean;
  readonly includeInactive?: boolean;
  readonly includeWithoutGUID?: boolean;
}

const list = <T extends FeedRecord>(
  definition: DefinitionName,
  choice: Pick<RecordList<T>, 'keep' | 'includeInactive' | 'includeWithoutGUID'> = {},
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
  productCabinetEntries: list('FEED_OBJECT_PRODUCT_CABINET_ENTRY'),
  feedProductCabinetEntries: list('FEED_OBJECT_FEED_PRODUCT_CABINET_ENTRY'),
  agrichemicalProductCabinetEntries: list('FEED_OBJECT_AGRICHEMICAL_PRODUCT_CABINET_ENTRY'),
  agrichemicalApplications: list('FEED_OBJECT_AGRICHEMICAL_APPLICATION'),
  agrichemicalApplicationsV2: list('FEED_OBJECT_AGRICHEMICAL_APPLICATION_V2'),
  fertiliserApplications: list('FEED_OBJECT_FERTILISER_APPLICATION'),
  feedApplications: list('FEED_OBJECT_FEED_APPLICATION'),
  dryCowTreatments: list('FEED_OBJECT_DRY_COW_TREATMENT'),
  teatSalveTreatments: list('FEED_OBJECT_TEAT_SALVE_TREATMENT'),
  drenchTreatments: list<DrenchTreatment>('FEED_OBJECT_DRENCH_TREATMENT'),
  vaccineTreatments: list('FEED_OBJECT_VACCINE_TREATMENT'),
  paddocks: list('FEED_OBJECT_PADDOCK'),
  feedDockets: list<FeedRecord & { cancelled?: boolean }>('FEED_OBJECT_FEED_DOCKET_READ_ONLY', {
    keep: ({ cancelled }) => cancelled !== true,
    includeInactive: true,
    includeWithoutGUID: true,
  }),
  fepActions: list<FeedRecord & { sourceStatus?: string }>('FEED_OBJECT_FEP_ACTION', {
    keep: ({ sourceStatus }) => sourceStatus !== 'Cancelled',
    includeWithoutGUID: true,
  }),
  fertiliserProductsCustom: list('FEED_OBJECT_FERTILISER_PRODUCT_CUSTOM'),
  feedProductsCustom: list('FEED_OBJECT_FEED_PRODUCT_CUSTOM'),
  agrichemicalProductsCustom: list('FEED_OBJECT_AGRICHEMICAL_PRODUCT_CUSTOM'),
};

type RecordLists = typeof recordLists;
export type RecordListName = keyof RecordLists;
export type RecordsOf<Name extends RecordListName> =
  RecordLists[Name] extends RecordList<infer T> ? T[] : never;

export type RecordLoaders = {
  [Name in RecordListName as `load${Capitalize<Name>}`]: (
    includeInactive?: boolean,
  ) => Promise<RecordsOf<Name>>;
};

export function loaderOf(list: RecordListName): keyof RecordLoaders {
  return `load${list[0].toUpperCase()}${list.slice(1)}` as keyof RecordLoaders;
}
