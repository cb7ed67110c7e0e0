import { Injectable } from '@angular/core';

/** Stored data of one farm, under the name that the store knows the channel by. */
const farmKeys = {
  getAnimalTreatmentsKey: 'TORV_GENERIC_TREATMENTS',
  getDrugCabinetEntriesKey: 'TORV_DRUG_CABINET',
  getProductCabinetEntriesKey: 'TORV_FERTILISER_PRODUCT_CABINET',
  getFeedProductCabinetEntriesKey: 'TORV_FEED_PRODUCT_CABINET',
  getAgrichemicalProductCabinetEntriesKey: 'TORV_AGRICHEMICAL_PRODUCT_CABINET',
  getAgrichemicalApplicationsKey: 'TORV_AGRICHEMICAL_APPLICATIONS',
  getAgrichemicalApplicationsV2Key: 'TORV_AGRICHEMICAL_APPLICATIONS_V2',
  getFertiliserApplicationsKey: 'TORV_FERTILISER_APPLICATIONS',
  getFeedApplicationsKey: 'TORV_FEED_APPLICATIONS',
  getFepActionsKey: 'TORV_FEP_ACTIONS',
  getDryCowTreatmentsKey: 'TORV_DRY_COW_TREATMENTS',
  getTeatSalveTreatmentsKey: 'TORV_TEAT_SALVE_TREATMENTS',
  getDrenchTreatmentsKey: 'TORV_DRENCH_TREATMENTS',
  getVaccineTreatmentsKey: 'TORV_VACCINE_TREATMENTS',
  getPaddocksKey: 'TORV_PADDOCKS',
  getPaddockNotesKey: 'TORV_PADDOCK_NOTES',
  getProductsCustomKey: 'TORV_FERTILISER_PRODUCTS_CUSTOM',
  getFeedProductsCustomKey: 'TORV_FEED_PRODUCTS_CUSTOM',
  getAgrichemicalProductsCustomKey: 'TORV_AGRICHEMICAL_PRODUCTS_CUSTOM',
  getFeedDocketsKey: 'TORV_FEED_DOCKETS',
  getMhcDataKey: 'TORV_MHC_DATA:farmDetails',
} as const;

/** Stored data that all farms share. */
const channelKeys = {
  getTeatSalveReasonKey: 'TORV_TEAT_SALVE_REASONS',
  getDiseasesKey: 'TORV_DISEASES',
  getDrugCategoriesKey: 'TORV_DRUG_CATEGORIES',
  getAgrichemicalProductsKey: 'TORV_AGRICHEMICAL_PRODUCTS',
  getProductsGlobalKey: 'TORV_FERTILISER_PRODUCTS_GLOBAL',
  getFeedProductsGlobalKey: 'TORV_FEED_PRODUCTS_GLOBAL',
  getAgrichemicalProductsGlobalKey: 'TORV_AGRICHEMICAL_PRODUCTS_GLOBAL',
  getPlantsKey: 'TORV_PLANTS',
  getMhcUsersKey: 'TORV_MHC_DATA:users',
  getFarmUsersKey: 'FARMS_USERS',
  getRedPagesPdfFeedKey: 'TORV_RED_PAGES_PDF',
  getFeedDocketsSummaryKey: 'TORV_FEED_DOCKETS_SUMMARY',
  getMpqDataKey: 'MPQ_DATA',
  getTankerEtaKey: 'TANKER_ETA',
  getPlxDataKey: 'PLX_DATA',
} as const;

const singleKeys = {
  getQueuedRecordsKey: 'queuedRecords',
  getSettingsKey: 'settingsData',
  getFeedStoredKey: 'feedStored',
  getHasLoggedInKey: 'hasLoggedIn',
  getSelectedTabIndexKey: 'selectedTabIndex',
  getServerConfigKey: 'config:serverConfig',
  getLocalDownloadedFilesKey: 'localDownloadedFiles',
  getRedPagesLocalFilesKey: 'redPagesLocalFiles',
  getStoredRegistrationIdKey: 'notificationRegistrationId',
  getRoomCheckKey: 'roomCheck',
} as const;

/** What is kept for each user of the device. */
const userKeys = {
  getNotificationSettingsKey: 'notificationTypes:',
  getAppVersionFootprintKey: 'appVersionFootprint:',
  getIntroKey: 'intro:',
  getUserAcceptedEulaKey: 'appAcceptedEULA2:',
  getPaddockSortPreferencesKey: 'userData:paddockSortPreferences:',
} as const;

type UserDataName = 'selectedFarmId' | 'upgradeReminderTimetamp';
export type FarmKeyName = keyof typeof farmKeys;

type Keys<Table, Arguments extends unknown[]> = Record<keyof Table, (...values: Arguments) => string>;
type TableKeys = Keys<typeof farmKeys, [farmId: number]> &
  Keys<typeof channelKeys, []> &
  Keys<typeof singleKeys, []> &
  Keys<typeof userKeys, [userID: number]>;

const feedKey = (channel: string, item: number | string = '') => `feed:${channel}:${item}`;

/** Where a farm's records lie once nothing is left to do with them. */
export const settledKey = (farmKey: string) => `${farmKey}:settled`;

/** The one place that says under which key something is stored. */
@Injectable({ providedIn: 'root' })
export class KeyService extends (class {} as new () => TableKeys) {
  getFarmSummariesKey(): string {
    return feedKey('FARMS_SUMMARY', 'farmSummaries');
  }

  /** A setting keeps its place when the version of its content goes up. */
  getClientSettingsKey(settingType: string): string {
    return feedKey('CLIENT_SETTINGS', settingType.replace(/_v\d+$/, ''));
  }

  getUserDataKey(userID: number, name: UserDataName): string {
    return `userData:${name}:${userID}`;
  }
}

function offer<Arguments extends unknown[]>(
  table: Readonly<Record<string, string>>,
  key: (name: string, ...values: Arguments) => string,
) {
  for (const [operation, name] of Object.entries(table)) {
    Object.defineProperty(KeyService.prototype, operation, {
      value: (...values: Arguments) => key(name, ...values),
    });
  }
}

offer(farmKeys, (channel, farmId: number) => feedKey(channel, farmId));
offer(channelKeys, (channel) => feedKey(channel));
offer(singleKeys, (name) => name);
offer(userKeys, (name, userID: number) => name + userID);
