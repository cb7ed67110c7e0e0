/*
 * Lists for each kind of record the names it goes by with the server, in downloaded data and in
 * storage, and the special rules it follows. The table is plain data: rules for merging and
 * settling are imported and only referred to here, so kinds with the same needs share one object.
 * `RecordKind` checks the shape of each entry, while `RecordKindName` takes its names from the
 * table, so a new entry extends that type by itself.
 */
import { treatmentMerging } from './herd-treatments/merged-treatments';
import { applicationMerging, cabinetMerging } from './land/merged-applications';
import { type Merging } from './merging';
import { monthMerging } from './mhc-month-data';
import { type Settling, treatmentSettling } from './settling';

/** What is particular to one kind of record. */
export interface RecordKind {
  /**
   * Can't be worked out from the entry's key: GENERIC_TREATMENT has `QLApiTreatment`, and
   * AGRICHEMICAL_PRODUCT_CUSTOM has `QLApiFeedAgrichemicalProduct`. No two entries share one.
   */
  modelName: string;
  /**
   * Tells kinds apart where `property` doesn't: the three product cabinets all use
   * `productCabinetEntries`, each with a channel of its own. Drenches have the channel
   * `TORV_DRENCHES_TREATMENTS` but `TORV_DRENCH_TREATMENTS` as `storedAs`, so neither spelling can
   * stand in for the other.
   */
  channel: string;
  /** The methods that take one record, and several. */
  methods: readonly [one: string, several?: string];
  /** Where the records are in downloaded and in stored data. */
  property: string;
  /**
   * Given only where stored data uses another property than downloaded data. Dry cow, teat salve,
   * drench and vaccine treatments are downloaded under four different names, such as
   * `teatSalveTreatments`, but all have `treatments` here.
   */
  localProperty?: string;
  /** The downloaded data of a farm is itself the map of its records. */
  bare?: true;
  /** Under which name the store knows the channel. */
  storedAs?: string;
  /** What else holds where two people have changed the same record. */
  merging?: Merging;
  /**
   * Only GENERIC_TREATMENT has it. Its rule settles removed records, animal treatments that are
   * completed or have another outcome status, and other records unless their outcome is "Sick". Of
   * the settled animal treatments that aren't removed, it keeps one short record for each pair of
   * animal code and birth id: if three name the same pair, the last one stands for all.
   */
  settling?: Settling;
}

/** The record kinds, each under the name of its definition without FEED_OBJECT_. */
export const recordKinds = {
  GENERIC_TREATMENT: {
    modelName: 'QLApiTreatment',
    channel: 'TORV_GENERIC_TREATMENTS',
    methods: ['upsertAnimalTreatment', 'upsertAnimalTreatments'],
    property: 'animalTreatments',
    merging: treatmentMerging,
    settling: treatmentSettling,
  },
  DRUG_CABINET_ENTRY: {
    modelName: 'QLApiDrugCabinetEntry',
    channel: 'TORV_DRUG_CABINET',
    methods: ['upsertDrugCabinetEntry'],
    property: 'drugCabinetEntries',
  },
  PRODUCT_CABINET_ENTRY: {
    modelName: 'QLApiProductCabinetEntry',
    channel: 'TORV_FERTILISER_PRODUCT_CABINET',
    methods: ['upsertProductCabinetEntry', 'upsertProductCabinetEntries'],
    property: 'productCabinetEntries',
    merging: cabinetMerging,
  },
  FEED_PRODUCT_CABINET_ENTRY: {
    modelName: 'QLApiFeedProductCabinetEntry',
    channel: 'TORV_FEED_PRODUCT_CABINET',
    methods: ['upsertFeedProductCabinetEntry', 'upsertFeedProductCabinetEntries'],
    property: 'productCabinetEntries',
    merging: cabinetMerging,
  },
  AGRICHEMICAL_PRODUCT_CABINET_ENTRY: {
    modelName: 'QLApiAgrichemicalProductCabinetEntry',
    channel: 'TORV_AGRICHEMICAL_PRODUCT_CABINET',
    methods: ['upsertAgrichemicalProductCabinetEntry', 'upsertAgrichemicalProductCabinetEntries'],
    property: 'productCabinetEntries',
    merging: cabinetMerging,
  },
  AGRICHEMICAL_APPLICATION: {
    modelName: 'QLApiAgrichemicalApplication',
    channel: 'TORV_AGRICHEMICAL_APPLICATIONS',
    methods: ['upsertAgrichemicalApplication'],
    property: 'applications',
    bare: true,
  },
  AGRICHEMICAL_APPLICATION_V2: {
    modelName: 'QLApiAgrichemicalApplicationV2',
    channel: 'TORV_AGRICHEMICAL_APPLICATIONS_V2',
    methods: ['upsertAgrichemicalApplicationV2'],
    property: 'agrichemicalApplicationsV2',
    merging: applicationMerging,
  },
  FERTILISER_APPLICATION: {
    modelName: 'QLApiFertiliserApplication',
    channel: 'TORV_FERTILISER_APPLICATIONS',
    methods: ['upsertFertiliserApplication', 'upsertFertiliserApplications'],
    property: 'fertiliserApplications',
    merging: applicationMerging,
  },
  FEED_APPLICATION: {
    modelName: 'QLApiFeedApplication',
    channel: 'TORV_FEED_APPLICATIONS',
    methods: ['upsertFeedApplication', 'upsertFeedApplications'],
    property: 'feedApplications',
  },
  FEP_ACTION: {
    modelName: 'QLApiFepAction',
    channel: 'TORV_FEP_ACTIONS',
    methods: ['upsertFepAction'],
    property: 'fepActions',
  },
  DRY_COW_TREATMENT: {
    modelName: 'QLApiDryCowTreatment',
    channel: 'TORV_DRY_COW_TREATMENTS',
    methods: ['upsertDryCowTreatment'],
    property: 'dryCowTreatments',
    localProperty: 'treatments',
    merging: treatmentMerging,
  },
  MHC_RECORD: {
    modelName: 'QLApiMhcRecord',
    channel: 'TORV_MHC_DATA',
    methods: ['persistMhcRecord'],
    property: 'mhcData',
    storedAs: 'TORV_MHC_DATA:farmDetails',
    merging: monthMerging,
  },
  TEAT_SALVE_TREATMENT: {
    modelName: 'QLApiTeatSalveTreatment',
    channel: 'TORV_TEAT_SALVE_TREATMENTS',
    methods: ['upsertTeatSalveTreatment'],
    property: 'teatSalveTreatments',
    localProperty: 'treatments',
    merging: treatmentMerging,
  },
  DRENCH_TREATMENT: {
    modelName: 'QLApiDrenchTreatment',
    channel: 'TORV_DRENCHES_TREATMENTS',
    methods: ['upsertDrenchesTreatment'],
    property: 'drenchesTreatments',
    localProperty: 'treatments',
    storedAs: 'TORV_DRENCH_TREATMENTS',
    merging: treatmentMerging,
  },
  VACCINE_TREATMENT: {
    modelName: 'QLApiVaccineTreatment',
    channel: 'TORV_VACCINE_TREATMENTS',
    methods: ['upsertVaccineTreatment'],
    property: 'vaccineTreatments',
    localProperty: 'treatments',
    merging: treatmentMerging,
  },
  PADDOCK: {
    modelName: 'QLApiPaddock',
    channel: 'TORV_PADDOCKS',
    methods: ['upsertPaddock', 'upsertPaddocks'],
    property: 'paddocks',
  },
  PADDOCK_NOTE: {
    modelName: 'QLApiPaddockNote',
    channel: 'TORV_PADDOCK_NOTES',
    methods: ['upsertPaddockNote'],
    property: 'paddockNotes',
  },
  FERTILISER_PRODUCT_CUSTOM: {
    modelName: 'QLApiFertiliserProduct',
    channel: 'TORV_FERTILISER_PRODUCTS_CUSTOM',
    methods: ['upsertCustomFertiliserProduct', 'upsertCustomFertiliserProducts'],
    property: 'fertiliserProducts',
  },
  FEED_PRODUCT_CUSTOM: {
    modelName: 'QLApiFeedProduct',
    channel: 'TORV_FEED_PRODUCTS_CUSTOM',
    methods: ['upsertCustomFeedProduct', 'upsertCustomFeedProducts'],
    property: 'feedProducts',
  },
  AGRICHEMICAL_PRODUCT_CUSTOM: {
    modelName: 'QLApiFeedAgrichemicalProduct',
    channel: 'TORV_AGRICHEMICAL_PRODUCTS_CUSTOM',
    methods: ['upsertCustomAgrichemicalProduct', 'upsertCustomAgrichemicalProducts'],
    property: 'agrichemicalProducts',
  },
  FEED_DOCKET_READ_ONLY: {
    modelName: 'QLApiFeedDocket',
    channel: 'TORV_FEED_DOCKETS',
    methods: ['upsertFeedDocketsNotSupported'],
    property: 'feedDockets',
  },
} as const satisfies Record<string, RecordKind>;

/**
 * Relies on `as const satisfies` above: with the annotation `Record<string, RecordKind>` this
 * would be `string`, and a misspelt name would pass. The entries keep their literal types too, so
 * PADDOCK has no `merging` property at all: to read an optional field of whichever kind, treat the
 * entry as a `RecordKind`.
 */
export type RecordKindName = keyof typeof recordKinds;
