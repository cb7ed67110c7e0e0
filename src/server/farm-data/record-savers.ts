import { type FeedRecord } from '@/records/feed-object-base';
import { type RecordListName, type RecordsOf } from '@/records/record-lists';

/** The kinds whose records are stored first and sent afterwards, one at a time. */
export const recordSavers = {
  saveAndSubmitTreatment: 'animalTreatments',
  saveAndSubmitFertiliserApplication: 'fertiliserApplications',
  saveAndSubmitFeedApplication: 'feedApplications',
  saveAndSubmitPaddockNote: 'allPaddockNotes',
  saveAndSubmitDrugCabinetEntry: 'drugCabinetEntries',
  saveAndSubmitAgrichemicalApplication: 'agrichemicalApplications',
  saveAndSubmitAgrichemicalApplicationV2: 'agrichemicalApplicationsV2',
  saveAndSubmitDryCowTreatment: 'dryCowTreatments',
  saveAndSubmitMhcMonthData: 'mhcFarmData',
  saveAndSubmitTeatSalveTreatment: 'teatSalveTreatments',
  saveAndSubmitDrenchTreatment: 'drenchTreatments',
  saveAndSubmitVaccineTreatment: 'vaccineTreatments',
} as const satisfies Record<string, RecordListName>;

export type RecordSavers = Record<
  keyof typeof recordSavers,
  <T extends FeedRecord>(record: T) => Promise<T | null>
>;

export type RecordLoaders = {
  [Name in RecordListName as `load${Capitalize<Name>}`]: (
    includeInactive?: boolean,
  ) => Promise<RecordsOf<Name>>;
};

export function loaderOf(list: RecordListName): keyof RecordLoaders {
  return `load${list[0].toUpperCase()}${list.slice(1)}` as keyof RecordLoaders;
}
