import { inject, Injectable } from '@angular/core';

import { treatmentKind } from '@/records/animal-treatment';
import { clientSettingKey, feedKeys, mhcUsersKey } from '@/records/feed-keys';
import { mhcMonthKind } from '@/records/mhc-month-data';
import { type RecordKind } from '@/records/record-kind';
import { recordKinds } from '@/records/record-lists';
import { farmsIn } from '@/server/farm-data/farm-list';
import { type NewsCount } from '@/server/farm-data/post-turns';
import { RecordStore } from '@/server/farm-data/record-store';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { type Feed, type FeedUpdateType } from '@/server/transport/server-messages';

import { feedHandlers } from './feed-handlers';
import { type FeedDownload } from './feed-list.service';
import { leavesOutRecords, receivedRecords } from './received-records';

const feedStoredKey = 'feedStored';
/** Channels whose data was missing in the last download. */
const unsaidKey = 'feedUnsaid';
/** `true` from when the user has access to another farm until everything was downloaded. */
const lacksFarmKey = 'feedLacksFarm';
/** The channels of earlier versions of the app, which stored just `true` instead of a list of channels. */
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
  requestedAt: NewsCount,
) => Promise<unknown>;

/** Channels whose data is one map for all farms: updates are merged into it. Value: the property that holds the map. */
const sharedMaps: Partial<Record<string, string>> = {
  FARMS_USERS: 'farmUsers',
  TORV_RED_PAGES_PDF: 'documents',
};

const kindsByChannel = new Map([...recordKinds.values()].map((kind) => [kind.channel, kind]));

/** Stores each channel of a download. */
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
      [...kindsByChannel].map(([channel, kind]) => [channel, this.storeFarms.bind(this, kind)]),
    ),
    FARMS_SUMMARY: this.storeFarmList.bind(this),
    TORV_MHC_DATA: this.storeHygieneChecks.bind(this),
    CLIENT_SETTINGS: this.storeClientSettings.bind(this),
  };
  /** All channels that the app stores or handles, in the order in which it has always requested them. */
  readonly channels: readonly string[] = [
    ...new Set([...Object.keys(this.stores), ...this.handlers.map(({ channel }) => channel)]),
  ].sort((one, other) => firstChannels.indexOf(one) - firstChannels.indexOf(other));

  /**
   * Returns the channels that are stored in full, so that only changes need to be downloaded. There may be none during a
   * session: a phone that is short of space may have cleared its database.
   */
  async loadStoredChannels(): Promise<readonly string[]> {
    const stored = await this.sessionStorageService.loadValue<string[] | true>(feedStoredKey, []);
    return stored === true ? firstChannels : stored;
  }

  /** Whether changes aren't enough, since the user may see a farm of which the phone doesn't have everything yet. */
  lacksFarm(): Promise<boolean> {
    return this.sessionStorageService.loadValue(lacksFarmKey, false);
  }

  /**
   * Saves which channels are stored in full. If data of a channel was missing, that may have been a fault, so the next refresh
   * downloads all of it. If it is missing then, too, there is none.
   */
  async saveStoredChannels({ channels, feeds, isIncremental }: FeedDownload): Promise<void> {
    const stored = new Set(await this.loadStoredChannels());
    const unsaid = new Set(await this.sessionStorageService.loadValue<string[]>(unsaidKey, []));
    for (const channel of channels) {
      const data = feeds[channel] && feeds[channel].data;
      // Changes leave out the channels that have none.
      const kind = kindsByChannel.get(channel);
      const isMissing =
        data === null ||
        (data === undefined && !isIncremental) ||
        (!!kind && leavesOutRecords(kind, data, isIncremental));
      const isComplete = !isMissing || (!isIncremental && unsaid.has(channel));
      stored[isComplete ? 'add' : 'delete'](channel);
      unsaid[isComplete ? 'delete' : 'add'](channel);
    }
    const storedChannels = this.channels.filter((channel) => stored.has(channel));
    await this.sessionStorageService.saveValue(feedStoredKey, storedChannels);
    await this.sessionStorageService.saveValue(unsaidKey, [...unsaid]);
    if (!isIncremental && channels.length === this.channels.length) {
      await this.sessionStorageService.deleteValue(lacksFarmKey);
    }
  }

  async storeFeed(channel: string, feed: Feed | null, requestedAt: NewsCount): Promise<void> {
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

  /** Stores the data as it is, or merges it into `map`. */
  private storeShared(key: string, map?: string): StoreFeed {
    if (!map) return (data: unknown) => this.sessionStorageService.saveValue(key, data);
    return (data: DataMap, updateType) => this.storeMap(key, map, data, updateType);
  }

  private async storeFarmList(farms: unknown) {
    const key = feedKeys.FARMS_SUMMARY;
    await this.sessionStorageService.changeValues([key, lacksFarmKey], (values) => {
      const known = farmsIn(values.get(key))?.map(({ id }) => id);
      if (known && farmsIn(farms)?.some(({ id }) => !known.includes(id))) values.set(lacksFarmKey, true);
      values.set(key, farms);
    });
  }

  /** Farms that are missing from the data, or empty, keep their records. */
  private async storeFarms(
    kind: RecordKind,
    data: object,
    updateType: FeedUpdateType | undefined,
    requestedAt: NewsCount,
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
    requestedAt: NewsCount,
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
