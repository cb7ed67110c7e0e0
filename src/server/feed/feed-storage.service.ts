import { inject, Injectable } from '@angular/core';

import { treatmentKind } from '@/records/animal-treatment';
import { clientSettingKey, feedKeys, mhcUsersKey } from '@/records/feed-keys';
import { mhcMonthKind } from '@/records/mhc-month-data';
import { type RecordKind } from '@/records/record-kind';
import { recordKinds } from '@/records/record-lists';
import { RecordStore, type PostCounter } from '@/server/farm-data/record-store';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { type Feed, type FeedUpdateType } from '@/server/transport/server-messages';

import { feedHandlers } from './feed-handlers';
import { type FeedDownload } from './feed-list.service';
import { receivedRecords } from './received-records';

const feedStoredKey = 'feedStored';
/** The channels that last came as null. */
const feedUnsaidKey = 'feedUnsaid';
/** Earlier versions of the app only noted that all was stored, and these were the channels that they kept. */
const firstChannels = `
  MPQ_DATA TORV_DISEASES TORV_TEAT_SALVE_REASONS FARMS_USERS TORV_DRUG_CATEGORIES
  TORV_GENERIC_TREATMENTS TORV_DRUG_CABINET TORV_AGRICHEMICAL_PRODUCTS TORV_PLANTS
  TORV_AGRICHEMICAL_APPLICATIONS TORV_DRY_COW_TREATMENTS TORV_MHC_DATA FARMS_SUMMARY
  TORV_DRENCHES_TREATMENTS TORV_VACCINE_TREATMENTS TORV_RED_PAGES_PDF CLIENT_SETTINGS
  TORV_FERTILISER_PRODUCTS TORV_PADDOCKS TORV_FERTILISER_APPLICATIONS TORV_FERTILISER_PRODUCT_CABINET
  TORV_FERTILISER_PRODUCTS_CUSTOM TORV_FEED_APPLICATIONS TORV_FEED_PRODUCTS TORV_FEED_PRODUCT_CABINET
  TORV_FEED_PRODUCTS_CUSTOM TORV_PADDOCK_NOTES TORV_AGRICHEMICAL_PRODUCTS_GLOBAL
  TORV_AGRICHEMICAL_PRODUCT_CABINET TORV_AGRICHEMICAL_APPLICATIONS_V2
  TORV_AGRICHEMICAL_PRODUCTS_CUSTOM TORV_TEAT_SALVE_TREATMENTS TANKER_ETA PLX_DATA TORV_FEED_DOCKETS
  TORV_FEP_ACTIONS
`.match(/\w+/g)!;

type DataMap = Record<string, unknown>;
type StoreFeed = (
  data: never,
  updateType: FeedUpdateType | undefined,
  requestedAt: PostCounter,
) => Promise<unknown>;

/** Of what comes for all farms together, maps that grow: the name that the map is stored under. */
const sharedMaps: Partial<Record<string, string>> = {
  FARMS_USERS: 'farmUsers',
  TORV_RED_PAGES_PDF: 'documents',
};

/** Knows where each channel of a download is kept. */
@Injectable({ providedIn: 'root' })
export class FeedStorageService {
  private readonly recordStore = inject(RecordStore);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly handlers = inject(feedHandlers);
  private readonly stores: Record<string, StoreFeed> = {
    ...Object.fromEntries(
      Object.entries(feedKeys).map(([channel, key]) => [channel, this.storeShared(key, sharedMaps[channel])]),
    ),
    ...Object.fromEntries(
      [...recordKinds.values()].map((kind) => [kind.channel, this.storeFarms.bind(this, kind)]),
    ),
    TORV_MHC_DATA: this.storeHygieneChecks.bind(this),
    CLIENT_SETTINGS: this.storeClientSettings.bind(this),
  };
  /** All that somebody keeps, in the order in which the server has always been asked for it. */
  readonly channels: readonly string[] = [
    ...new Set([...Object.keys(this.stores), ...this.handlers.map(({ channel }) => channel)]),
  ].sort((one, other) => firstChannels.indexOf(one) - firstChannels.indexOf(other));

  /**
   * The channels of which everything has once been stored here. A phone that is short of space may clear it, while the
   * session goes on and with it the time of the last download.
   */
  async loadStoredChannels(): Promise<readonly string[]> {
    const stored = await this.sessionStorageService.loadValue<string[] | true>(feedStoredKey, []);
    return stored === true ? firstChannels : stored;
  }

  /**
   * A channel that came as null is asked for whole the next time, in case that it should have brought something. Null
   * for all of it says that there is nothing.
   */
  async noteStored({ channels, feeds = {}, isIncremental }: FeedDownload): Promise<void> {
    const stored = new Set(await this.loadStoredChannels());
    const unsaid = new Set(await this.sessionStorageService.loadValue<string[]>(feedUnsaidKey, []));
    for (const channel of channels) {
      const feed = feeds[channel];
      const isUnsaid = feed === null || feed?.data === null;
      const isSettled = !isUnsaid || (!isIncremental && unsaid.has(channel));
      stored[isSettled ? 'add' : 'delete'](channel);
      unsaid[isSettled ? 'delete' : 'add'](channel);
    }
    const known = this.channels.filter((channel) => stored.has(channel));
    await this.sessionStorageService.saveValue(feedStoredKey, known);
    await this.sessionStorageService.saveValue(feedUnsaidKey, [...unsaid]);
  }

  async storeFeed(channel: string, feed: Feed | null, requestedAt: PostCounter): Promise<void> {
    const { data, updateType } = feed ?? {};
    if (!this.channels.includes(channel)) {
      console.warn(
        `feedApiService.processFeeds received unexpected feed ${channel} with no handler.  Ignoring`,
      );
      return;
    }
    if (data !== null && data !== undefined) {
      await this.stores[channel]?.(data as never, updateType, requestedAt);
    }
    for (const handler of this.handlers) {
      if (handler.channel === channel) await handler.handleFeed(data, updateType);
    }
  }

  /** As it comes, unless it is a map. */
  private storeShared(key: string, map?: string): StoreFeed {
    if (!map) return (data: unknown) => this.sessionStorageService.saveValue(key, data);
    return (data: DataMap, updateType) => this.storeMap(key, map, data, updateType);
  }

  /** Farms that the data doesn't name, or of which it says nothing, keep what they have. */
  private async storeFarms(
    kind: RecordKind,
    data: object,
    updateType: FeedUpdateType | undefined,
    requestedAt: PostCounter,
  ) {
    const canBeEmptied = kind === treatmentKind && updateType === 'FULL';
    const stores = receivedRecords(kind, data).map(async ([farmId, records]) => {
      if (isEmpty(records) && !canBeEmptied) return;
      await this.recordStore.storeDownload(kind, farmId, records, updateType, requestedAt);
    });
    await Promise.all(stores);
  }

  private async storeHygieneChecks(
    data: { users?: DataMap },
    updateType: FeedUpdateType | undefined,
    requestedAt: PostCounter,
  ) {
    await this.storeMap(mhcUsersKey, 'users', data.users, updateType);
    await this.storeFarms(mhcMonthKind, data, updateType, requestedAt);
  }

  private async storeClientSettings(settings: DataMap) {
    for (const [settingType, setting] of Object.entries(settings)) {
      await this.sessionStorageService.saveValue(clientSettingKey(settingType), setting);
    }
  }

  private async storeMap(
    key: string,
    property: string,
    received: DataMap | undefined,
    updateType: FeedUpdateType | undefined,
  ) {
    if (isEmpty(received)) return;
    await this.sessionStorageService.changeValues([key], (values) => {
      const stored = updateType === 'INCREMENTAL' ? values.get<Record<string, DataMap>>(key) : null;
      values.set(key, { ...stored, [property]: { ...stored?.[property], ...received } });
    });
  }
}

function isEmpty(map: object | null | undefined): boolean {
  return !map || !Object.keys(map).length;
}
