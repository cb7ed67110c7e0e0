import { type AnyRecord } from '@/records/feed-object-base';
import { type StoredValues } from '@/server/storage/key-value-store';

import { type RecordMap, type RecordCollection } from './record-transaction';

/** The stored value of a collection: all of its records, or the open ones and a summary of the settled ones. */
export interface CollectionValue {
  readonly farmId: number;
  /** `feedVersion` is that of the rules (`Settling`) by which they were told apart, and `at` the phone's time then. */
  readonly settled?: {
    readonly feedVersion: number;
    readonly at?: number;
    readonly abridged: readonly AnyRecord[];
  };
  /** The map of records. */
  readonly [localProperty: string]: unknown;
}

/** The key of a farm's settled records: those with nothing left to do. */
export const settledKey = (farmKey: string) => `${farmKey}:settled`;

/**
 * Split the open from the settled records again once so many settled ones are among the open ones. Each split writes all
 * settled ones.
 */
const mostSettledAmongOpen = 100;
/** Searching the settled records' text for an id is faster than parsing it, but only for a few ids. */
const mostSearches = 10;

/** Each record is in one of these values. */
export function keysOf({ parentKey, kind }: RecordCollection): string[] {
  return kind.settling ? [parentKey, settledKey(parentKey)] : [parentKey];
}

/** All records of a collection; `undefined` if none were ever stored. */
export function recordsIn(
  collection: RecordCollection,
  values: readonly (CollectionValue | null)[],
): RecordMap | undefined {
  const [own, settled] = values.map((value) => value?.[collection.kind.localProperty] as RecordMap);
  return own && settled ? Object.assign(settled, own) : own;
}

/**
 * The open records, and the summary of the settled ones. `undefined` if a record of `including` isn't open, or if the value
 * was split by older rules, or by a clock that was ahead.
 */
export function openRecordsIn(
  collection: RecordCollection,
  value: CollectionValue | null,
  including: readonly string[],
): RecordMap | undefined {
  const { getExternalObjectId, localProperty, settling } = collection.kind;
  if (!settling) return recordsIn(collection, [value]);
  if (!isSplit(collection, value)) return undefined;
  const open = value![localProperty] as RecordMap;
  if (!including.every((identity) => identity in open)) return undefined;
  const abridged = value!.settled!.abridged.map((record) => [getExternalObjectId(record), record]);
  return { ...Object.fromEntries(abridged), ...open };
}

/** A collection in a transaction. The settled records are only read when one of them is needed. */
export class StoredCollection {
  private readonly own: CollectionValue | null;
  private readonly open?: RecordMap;
  private all?: RecordMap;
  /** Ids that no settled record has. */
  private readonly newIds = new Set<string>();
  private isChanged = false;

  constructor(
    private readonly collection: RecordCollection,
    private readonly values: StoredValues,
    /** Its records if none were ever stored. */
    private readonly queued: () => RecordMap,
  ) {
    this.own = values.get<CollectionValue>(collection.parentKey);
    if (isSplit(collection, this.own)) this.open = this.own![collection.kind.localProperty] as RecordMap;
  }

  find(identity: string): AnyRecord | undefined {
    return this.mapWith(identity)[identity];
  }

  put(identity: string, record: AnyRecord) {
    this.mapWith(identity)[identity] = record;
    this.isChanged = true;
  }

  drop(identity: string) {
    delete this.mapWith(identity)[identity];
    this.isChanged = true;
  }

  replace(records: RecordMap) {
    this.all = records;
    this.isChanged = true;
  }

  store() {
    if (!this.isChanged) return;
    const { all, open, own, collection, values } = this;
    if (open && !all && countSettled(collection, open) <= mostSettledAmongOpen) {
      values.set(collection.parentKey, { ...own, [collection.kind.localProperty]: open });
    } else {
      for (const [key, value] of valuesToStore(collection, this.readAll())) values.set(key, value);
    }
  }

  /** The map that has the record, or where it can be put. */
  private mapWith(identity: string): RecordMap {
    const { all, open } = this;
    return open && !all && (identity in open || !this.mayBeSettled(identity)) ? open : this.readAll();
  }

  private mayBeSettled(identity: string): boolean {
    if (this.newIds.has(identity)) return false;
    if (this.newIds.size === mostSearches) return true;
    const isFound = this.values.mayHave(settledKey(this.collection.parentKey), identity);
    if (!isFound) this.newIds.add(identity);
    return isFound;
  }

  readAll(): RecordMap {
    const read = (key: string) => this.values.get<CollectionValue>(key);
    return (this.all ??= recordsIn(this.collection, keysOf(this.collection).map(read)) ?? this.queued());
  }
}

/** A clock that was ahead may have put treatments among the settled ones that still withhold meat. */
function isSplit({ kind }: RecordCollection, value: CollectionValue | null): boolean {
  const { feedVersion, at = 0 } = value?.settled ?? {};
  return !!feedVersion && feedVersion === kind.settling?.version && at <= Date.now();
}

function countSettled({ kind }: RecordCollection, records: RecordMap): number {
  return Object.values(records).filter((record) => record && kind.settling?.isSettled(record)).length;
}

/** By their keys. */
function valuesToStore(collection: RecordCollection, records: RecordMap): [string, CollectionValue][] {
  const { farmId, parentKey, kind } = collection;
  const { localProperty, settling } = kind;
  if (!settling) return [[parentKey, { farmId, [localProperty]: records }]];

  const open: RecordMap = {};
  const settled: RecordMap = {};
  for (const identity of Object.keys(records)) {
    const record = records[identity];
    (record && settling.isSettled(record) ? settled : open)[identity] = record;
  }
  const abridged = settling.abridge(Object.values(settled));
  const split = { feedVersion: settling.version, at: Date.now(), abridged };
  return [
    [parentKey, { farmId, [localProperty]: open, settled: split }],
    [settledKey(parentKey), { farmId, [localProperty]: settled }],
  ];
}
