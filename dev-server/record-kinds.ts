/** A record as it is sent. The server reads only a few of its fields. */
export type ServerRecord = Record<string, unknown>;

/** The server's side of one kind of record that phones save. */
export interface RecordKind {
  channel: string;
  /** The property with a farm's records in the channel's data; `null` if the farm's data is itself their map. */
  property: string | null;
  /** Upserts one record. */
  method: string;
  /** Upserts several records at once. Some kinds have no such method. */
  batchMethod?: string;
}

const kinds: RecordKind[] = [
  kind('TORV_GENERIC_TREATMENTS', 'animalTreatments', 'upsertAnimalTreatment', 'upsertAnimalTreatments'),
  kind('TORV_DRUG_CABINET', 'drugCabinetEntries', 'upsertDrugCabinetEntry'),
  cabinet('TORV_FERTILISER_PRODUCT_CABINET', 'upsertProductCabinet'),
  cabinet('TORV_FEED_PRODUCT_CABINET', 'upsertFeedProductCabinet'),
  cabinet('TORV_AGRICHEMICAL_PRODUCT_CABINET', 'upsertAgrichemicalProductCabinet'),
  kind('TORV_AGRICHEMICAL_APPLICATIONS', null, 'upsertAgrichemicalApplication'),
  kind('TORV_AGRICHEMICAL_APPLICATIONS_V2', 'agrichemicalApplicationsV2', 'upsertAgrichemicalApplicationV2'),
  withBatch('TORV_FERTILISER_APPLICATIONS', 'fertiliserApplications', 'upsertFertiliserApplication'),
  withBatch('TORV_FEED_APPLICATIONS', 'feedApplications', 'upsertFeedApplication'),
  kind('TORV_FEP_ACTIONS', 'fepActions', 'upsertFepAction'),
  kind('TORV_DRY_COW_TREATMENTS', 'dryCowTreatments', 'upsertDryCowTreatment'),
  kind('TORV_MHC_DATA', 'mhcData', 'persistMhcRecord'),
  kind('TORV_TEAT_SALVE_TREATMENTS', 'teatSalveTreatments', 'upsertTeatSalveTreatment'),
  kind('TORV_DRENCHES_TREATMENTS', 'drenchesTreatments', 'upsertDrenchesTreatment'),
  kind('TORV_VACCINE_TREATMENTS', 'vaccineTreatments', 'upsertVaccineTreatment'),
  withBatch('TORV_PADDOCKS', 'paddocks', 'upsertPaddock'),
  kind('TORV_PADDOCK_NOTES', 'paddockNotes', 'upsertPaddockNote'),
  withBatch('TORV_FERTILISER_PRODUCTS_CUSTOM', 'fertiliserProducts', 'upsertCustomFertiliserProduct'),
  withBatch('TORV_FEED_PRODUCTS_CUSTOM', 'feedProducts', 'upsertCustomFeedProduct'),
  withBatch('TORV_AGRICHEMICAL_PRODUCTS_CUSTOM', 'agrichemicalProducts', 'upsertCustomAgrichemicalProduct'),
];

export const recordKinds = new Map(kinds.map((one) => [one.channel, one]));

function kind(channel: string, property: string | null, method: string, batchMethod?: string): RecordKind {
  return { channel, property, method, batchMethod };
}

function withBatch(channel: string, property: string, method: string): RecordKind {
  return kind(channel, property, method, `${method}s`);
}

function cabinet(channel: string, method: string): RecordKind {
  return kind(channel, 'productCabinetEntries', `${method}Entry`, `${method}Entries`);
}

/** The farm id in a record; `undefined` if it has none. */
export function farmOf(record: ServerRecord): number | undefined {
  const { animalKestrow, farm, mhcRecordPK } = record as {
    animalKestrow?: { farm?: FarmReference };
    farm?: FarmReference;
    mhcRecordPK?: { farmID?: unknown };
  };
  const id = mhcRecordPK ? Number(mhcRecordPK.farmID) : (animalKestrow?.farm ?? farm)?.idFarmLogical;
  return Number.isInteger(id) ? (id as number) : undefined;
}

interface FarmReference {
  id?: unknown;
  idFarmLogical?: unknown;
}

/** A record's id, unique among those of its kind and farm; `undefined` if it has none. */
export function identityOf(channel: string, record: ServerRecord): string | undefined {
  const { externalGUID, id, mhcRecordPK } = record as {
    externalGUID?: unknown;
    id?: unknown;
    mhcRecordPK?: { date?: unknown };
  };
  const number = channel === 'TORV_MHC_DATA' ? mhcRecordPK?.date : channel === 'TORV_FEP_ACTIONS' ? id : null;
  const identity = externalGUID ?? (typeof number === 'number' ? String(number) : null);
  return typeof identity === 'string' && identity ? identity : undefined;
}
