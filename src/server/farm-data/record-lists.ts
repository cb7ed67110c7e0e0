import { type Topic } from '@/core/events/topics';
import {
  type AnimalTreatment,
  isAnimalTreatment,
  type SickAndDiseasedRecord,
} from '@/records/animal-treatment';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type DrugCabinetEntry } from '@/records/drug-cabinet-entry';
import { type DefinitionName } from '@/records/feed-definition.service';
import { type FeedRecord } from '@/records/feed-object-base';

/** The records of one kind that pages ask for, and the news on which they ask again. */
export interface RecordList<T extends FeedRecord> {
  readonly definition: DefinitionName;
  readonly topics: readonly Topic[];
  keep?(record: T): boolean;
  readonly includeInactive?: boolean;
  readonly includeWithoutGUID?: boolean;
}

const list = <T extends FeedRecord>(
  definition: DefinitionName,
  topics: readonly Topic[] = [],
  choice: Pick<RecordList<T>, 'keep' | 'includeInactive' | 'includeWithoutGUID'> = {},
): RecordList<T> => ({ definition, topics, ...choice });

/** One record may be both, so each list hears of the other's changes. */
const treatmentTopics = [
  'treatment:added',
  'treatment:updated',
  'treatment:removed',
  'sickAndDiseased:added',
  'sickAndDiseased:updated',
  'sickAndDiseased:removed',
] as const;
const agrichemicalTopics = [
  'agrichemicalApplication:added',
  'agrichemicalApplication:updated',
  'agrichemical:removed',
] as const;

/**
 * `FarmService` has a loader for each of these (`paddocks`: `loadPaddocks`), and `live` takes their names.
 * A subject names the shape of its records here: `list<DrenchTreatment>(…)`.
 */
export const recordLists = {
  animalTreatments: list<AnimalTreatment>('FEED_OBJECT_GENERIC_TREATMENT', treatmentTopics, {
    keep: isAnimalTreatment,
  }),
  sickAndDiseased: list<SickAndDiseasedRecord>('FEED_OBJECT_GENERIC_TREATMENT', treatmentTopics, {
    keep: ({ outcome }) => !!outcome,
  }),
  animalTreatmentsOrSickAndDiseased: list<AnimalTreatment | SickAndDiseasedRecord>(
    'FEED_OBJECT_GENERIC_TREATMENT',
    treatmentTopics,
  ),
  drugCabinetEntries: list<DrugCabinetEntry>('FEED_OBJECT_DRUG_CABINET_ENTRY', ['record:updated']),
  productCabinetEntries: list('FEED_OBJECT_PRODUCT_CABINET_ENTRY', ['fertiliserProductCabinetEntry:removed']),
  feedProductCabinetEntries: list('FEED_OBJECT_FEED_PRODUCT_CABINET_ENTRY', [
    'feedProductCabinetEntry:removed',
  ]),
  agrichemicalProductCabinetEntries: list('FEED_OBJECT_AGRICHEMICAL_PRODUCT_CABINET_ENTRY', [
    'agrichemicalProductCabinetEntry:removed',
  ]),
  agrichemicalApplications: list('FEED_OBJECT_AGRICHEMICAL_APPLICATION', agrichemicalTopics),
  agrichemicalApplicationsV2: list('FEED_OBJECT_AGRICHEMICAL_APPLICATION_V2', agrichemicalTopics),
  fertiliserApplications: list('FEED_OBJECT_FERTILISER_APPLICATION', [
    'fertiliserApplication:updated',
    'fertiliserApplication:removed',
  ]),
  feedApplications: list('FEED_OBJECT_FEED_APPLICATION', [
    'feedApplication:updated',
    'feedApplication:removed',
  ]),
  dryCowTreatments: list('FEED_OBJECT_DRY_COW_TREATMENT', [
    'dryCowTreatment:added',
    'dryCowTreatment:updated',
    'dryCowTreatment:removed',
  ]),
  teatSalveTreatments: list('FEED_OBJECT_TEAT_SALVE_TREATMENT', [
    'teatSalveTreatment:added',
    'teatSalveTreatment:updated',
    'teatSalveTreatment:removed',
  ]),
  drenchTreatments: list<DrenchTreatment>('FEED_OBJECT_DRENCH_TREATMENT', [
    'drenchTreatment:added',
    'drenchTreatment:updated',
    'drenchTreatment:removed',
  ]),
  vaccineTreatments: list('FEED_OBJECT_VACCINE_TREATMENT', [
    'vaccineTreatment:added',
    'vaccineTreatment:updated',
    'vaccineTreatment:removed',
  ]),
  paddocks: list('FEED_OBJECT_PADDOCK', ['paddock:removed']),
  feedDockets: list<FeedRecord & { cancelled?: boolean }>('FEED_OBJECT_FEED_DOCKET_READ_ONLY', [], {
    keep: ({ cancelled }) => cancelled !== true,
    includeInactive: true,
    includeWithoutGUID: true,
  }),
  fepActions: list<FeedRecord & { sourceStatus?: string }>('FEED_OBJECT_FEP_ACTION', ['fepAction:updated'], {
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
