import { type DefinitionName } from '@/records/feed-definition.service';
import { type FeedRecord } from '@/records/feed-object-base';

/** The kinds whose records are stored first and sent afterwards, one at a time. */
export const recordSavers = {
  saveAndSubmitTreatment: 'FEED_OBJECT_GENERIC_TREATMENT',
  saveAndSubmitFertiliserApplication: 'FEED_OBJECT_FERTILISER_APPLICATION',
  saveAndSubmitFeedApplication: 'FEED_OBJECT_FEED_APPLICATION',
  saveAndSubmitPaddockNote: 'FEED_OBJECT_PADDOCK_NOTE',
  saveAndSubmitDrugCabinetEntry: 'FEED_OBJECT_DRUG_CABINET_ENTRY',
  saveAndSubmitAgrichemicalApplication: 'FEED_OBJECT_AGRICHEMICAL_APPLICATION',
  saveAndSubmitAgrichemicalApplicationV2: 'FEED_OBJECT_AGRICHEMICAL_APPLICATION_V2',
  saveAndSubmitDryCowTreatment: 'FEED_OBJECT_DRY_COW_TREATMENT',
  saveAndSubmitMhcMonthData: 'FEED_OBJECT_MHC_RECORD',
  saveAndSubmitTeatSalveTreatment: 'FEED_OBJECT_TEAT_SALVE_TREATMENT',
  saveAndSubmitDrenchTreatment: 'FEED_OBJECT_DRENCH_TREATMENT',
  saveAndSubmitVaccineTreatment: 'FEED_OBJECT_VACCINE_TREATMENT',
} as const satisfies Record<string, DefinitionName>;

/**
 * Each answers the server's copy, or null when the record is stored and waits to be sent; it fails with an
 * `AppError` when the server refuses the record, which then stays stored and waiting.
 */
export type RecordSavers = Record<
  keyof typeof recordSavers,
  <T extends FeedRecord>(record: T) => Promise<T | null>
>;

/** What `saveAndSubmit` takes, in the order in which it is sent: a product before what refers to it. */
export const recordGroups = {
  products: 'FEED_OBJECT_FERTILISER_PRODUCT_CUSTOM',
  feedProducts: 'FEED_OBJECT_FEED_PRODUCT_CUSTOM',
  agrichemicalProducts: 'FEED_OBJECT_AGRICHEMICAL_PRODUCT_CUSTOM',
  paddocks: 'FEED_OBJECT_PADDOCK',
  productCabinetEntries: 'FEED_OBJECT_PRODUCT_CABINET_ENTRY',
  feedProductCabinetEntries: 'FEED_OBJECT_FEED_PRODUCT_CABINET_ENTRY',
  agrichemicalProductCabinetEntries: 'FEED_OBJECT_AGRICHEMICAL_PRODUCT_CABINET_ENTRY',
} as const satisfies Record<string, DefinitionName>;

export type RecordGroups = Partial<Record<keyof typeof recordGroups, FeedRecord[]>>;

/** Under which name `saveAndSubmit` takes records of this kind; none for those that others don't refer to. */
export function groupOf(kind: DefinitionName): keyof RecordGroups | undefined {
  return (Object.keys(recordGroups) as (keyof RecordGroups)[]).find((name) => recordGroups[name] === kind);
}
