import { inject, Injectable } from '@angular/core';

import { FeedDefinitionService } from '@/records/feed-definition.service';
import { type FeedObjectDefinition } from '@/records/feed-object-definition';
import { KeyService } from '@/records/key.service';
import { type RecordMap } from '@/server/farm-data/record-step';
import { RecordStore, type StoreMoment } from '@/server/farm-data/record-store';
import { isNewer } from '@/server/farm-data/record-versions';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { type Feed, type FeedUpdateType } from '@/server/transport/server-messages';

import { feedHandlers } from './feed-handlers';

type DataMap = Record<string, unknown>;
type StoreFeed = (
  data: never,
  updateType: FeedUpdateType | undefined,
  askedFor: StoreMoment,
) => Promise<unknown>;

/** Channels that are kept as they come, and the operation that gives their key. */
const keptAsReceived = {
  FARMS_SUMMARY: 'getFarmSummariesKey',
  TORV_TEAT_SALVE_REASONS: 'getTeatSalveReasonKey',
  TORV_DISEASES: 'getDiseasesKey',
  TORV_DRUG_CATEGORIES: 'getDrugCategoriesKey',
  TORV_AGRICHEMICAL_PRODUCTS: 'getAgrichemicalProductsKey',
  TORV_FERTILISER_PRODUCTS: 'getProductsGlobalKey',
  TORV_FEED_PRODUCTS: 'getFeedProductsGlobalKey',
  TORV_AGRICHEMICAL_PRODUCTS_GLOBAL: 'getAgrichemicalProductsGlobalKey',
  TORV_PLANTS: 'getPlantsKey',
} as const satisfies Record<string, keyof KeyService>;

/** Maps that all farms share: the operation that gives their key, and the name that the map is stored under. */
const sharedMaps = {
  FARMS_USERS: ['getFarmUsersKey', 'farmUsers'],
  TORV_RED_PAGES_PDF: ['getRedPagesPdfFeedKey', 'documents'],
} as const satisfies Record<string, [keyof KeyService, string]>;

/** Knows where each channel of a download is kept. */
@Injectable({ providedIn: 'root' })
export class FeedStorageService {
  private readonly keyService = inject(KeyService);
  private readonly feedDefinitionService = inject(FeedDefinitionService);
  private readonly recordStore = inject(RecordStore);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly handlers = inject(feedHandlers);
  private readonly stores: Record<string, StoreFeed> = {
    ...mapValues(keptAsReceived, (getKey) => (data: unknown) => {
      return this.sessionStorageService.saveValue(this.keyService[getKey](), data);
    }),
    ...mapValues(sharedMaps, ([getKey, property]) => (data: DataMap, updateType?: FeedUpdateType) => {
      return this.storeMap(this.keyService[getKey](), property, data, updateType);
    }),
    ...Object.fromEntries(this.farmKinds().map((kind) => [kind.channel, this.storeFarms.bind(this, kind)])),
    TORV_MHC_DATA: this.storeHygieneChecks.bind(this),
    CLIENT_SETTINGS: this.storeClientSettings.bind(this),
  };

  /** The server is asked only for channels that somebody keeps. */
  keeps(channel: string): boolean {
    return channel in this.stores || this.handlers.some((handler) => handler.channel === channel);
  }

  /**
   * Whether everything of the user's farms has once been stored here. A phone that is short of space may clear it,
   * while the session goes on and with it the time of the last download.
   */
  hasEverything(): Promise<boolean> {
    return this.sessionStorageService.loadValue(this.keyService.getFeedStoredKey(), false);
  }

  async noteEverythingStored(): Promise<void> {
    await this.sessionStorageService.saveValue(this.keyService.getFeedStoredKey(), true);
  }

  async storeFeed(channel: string, feed: Feed | null, askedFor: StoreMoment): Promise<void> {
    const { data, updateType } = feed ?? {};
    if (!this.keeps(channel)) {
      console.warn(
        `feedApiService.processFeeds received unexpected feed ${channel} with no handler.  Ignoring`,
      );
      return;
    }
    if (data !== null && data !== undefined) {
      await this.stores[channel]?.(data as never, updateType, askedFor);
    }
    for (const handler of this.handlers) {
      if (handler.channel === channel) await handler.handleFeed(data, updateType);
    }
  }

  private farmKinds(): FeedObjectDefinition[] {
    const { definitionMap, FEED_OBJECT_FEED_DOCKET_READ_ONLY } = this.feedDefinitionService;
    return [...definitionMap.values(), FEED_OBJECT_FEED_DOCKET_READ_ONLY];
  }

  /** Farms that the data doesn't name, or of which it says nothing, keep what they have. */
  private async storeFarms(
    kind: FeedObjectDefinition,
    data: Record<string, DataMap>,
    updateType: FeedUpdateType | undefined,
    askedFor: StoreMoment,
  ) {
    const canBeEmptied =
      kind === this.feedDefinitionService.FEED_OBJECT_GENERIC_TREATMENT && updateType === 'FULL';
    const stores = Object.entries(data).map(async ([farmId, farm]) => {
      const received = (kind.apiProperty === null ? farm : farm?.[kind.apiProperty]) as RecordMap | null;
      if (!received || (isEmpty(received) && !canBeEmptied)) return;
      const records = this.feedDefinitionService.getDefinition(kind.modelName)
        ? byIdentity(kind, received)
        : received;
      await this.recordStore.storeDownload(kind, Number(farmId), records, updateType, askedFor);
    });
    await Promise.all(stores);
  }

  private async storeHygieneChecks(
    { users, farms }: { users?: DataMap; farms?: Record<string, DataMap> },
    updateType: FeedUpdateType | undefined,
    askedFor: StoreMoment,
  ) {
    const kind = this.feedDefinitionService.FEED_OBJECT_MHC_RECORD;
    await this.storeMap(this.keyService.getMhcUsersKey(), 'users', users, updateType);
    await this.storeFarms(kind, farms ?? {}, updateType, askedFor);
  }

  private async storeClientSettings(settings: DataMap) {
    for (const [settingType, setting] of Object.entries(settings)) {
      await this.sessionStorageService.saveValue(this.keyService.getClientSettingsKey(settingType), setting);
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

/** What has come under several keys is one record all the same: its latest version, under its own identity. */
function byIdentity({ getExternalObjectId }: FeedObjectDefinition, received: RecordMap): RecordMap {
  const records: RecordMap = {};
  for (const key in received) {
    const record = received[key];
    const identity = record?.externalGUID ? getExternalObjectId(record) : key;
    if (!records[identity] || (record && isNewer(record, records[identity]))) records[identity] = record;
  }
  return records;
}

function isEmpty(map: object | null | undefined): boolean {
  return !map || !Object.keys(map).length;
}

function mapValues<Value, Result>(
  table: Readonly<Record<string, Value>>,
  change: (value: Value) => Result,
): Record<string, Result> {
  return Object.fromEntries(Object.entries(table).map(([name, value]) => [name, change(value)]));
}
