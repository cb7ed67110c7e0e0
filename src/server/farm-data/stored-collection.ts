import { type AnyRecord } from '@/records/feed-object-base';
import { type StoredValues } from '@/server/storage/key-value-store';

import { type RecordMap, type RecordCollection } from './record-transaction';

/** What a collection is stored as: all its records, or the open ones, with a word about the settled ones beside them. */
export interface CollectionValue {
  readonly farmId: number;
  readonly settled?: { readonly feedVersion: number; readonly abridged: readonly AnyRecord[] };
  /** The map of the records stands under a name that differs from kind to kind. */
  readonly [localProperty: string]: unknown;
}

/** Where a farm's records lie once nothing is left to do with them. */
export const settledKey = (farmKey: string) => `${farmKey}:settled`;

/** How many records may have been settled since they were last told from the open ones. */
const mostUnsorted = 100;
/** To look for more than a few records among the settled ones takes longer than to read them. */
const mostNewcomers = 10;

/** The keys of the values that together hold a collection's records, each record in one of them. */
export function keysOf({ parentKey, kind }: RecordCollection): string[] {
  return kind.settling ? [parentKey, settledKey(parentKey)] : [parentKey];
}

/** All records of a collection; nothing where none were ever stored. */
export function recordsIn(
  collection: RecordCollection,
  values: readonly (CollectionValue | null)[],
): RecordMap | undefined {
  const [own, settled] = values.map((value) => value?.[collection.kind.localProperty] as RecordMap);
  return own && settled ? Object.assign(settled, own) : own;
}

/**
 * At least those with which something is left to do, and what they depend on of the others; nothing where one that is
 * asked for isn't among them, or the value doesn't tell them apart by the rules that hold now.
 */
export function openRecordsIn(
  collection: RecordCollection,
  value: CollectionValue | null,
  including: readonly string[],
): RecordMap | undefined {
  const { getExternalObjectId, localProperty, settling } = collection.kind;
  if (!settling) return recordsIn(collection, [value]);
  if (!isSorted(collection, value)) return undefined;
  const open = value![localProperty] as RecordMap;
  if (!including.every((identity) => identity in open)) return undefined;
  const abridged = value!.settled!.abridged.map((record) => [getExternalObjectId(record), record]);
  return { ...Object.fromEntries(abridged), ...open };
}

/** A collection while its records are changed. The settled ones are read only when one of them is asked for. */
export class StoredCollection {
  private readonly own: CollectionValue | null;
  private readonly open?: RecordMap;
  private all?: RecordMap;
  private readonly newcomers = new Set<string>();
  private isChanged = false;

  constructor(
    private readonly collection: RecordCollection,
    private readonly values: StoredValues,
    /** What the collection holds when nothing was ever stored there. */
    private readonly waiting: () => RecordMap,
  ) {
    this.own = values.get<CollectionValue>(collection.parentKey);
    if (isSorted(collection, this.own)) this.open = this.own![collection.kind.localProperty] as RecordMap;
  }

  find(identity: string): AnyRecord | undefined {
    return this.holding(identity)[identity];
  }

  put(identity: string, record: AnyRecord) {
    this.holding(identity)[identity] = record;
    this.isChanged = true;
  }

  drop(identity: string) {
    delete this.holding(identity)[identity];
    this.isChanged = true;
  }

  /** From now on the collection holds these records and no others. */
  replace(records: RecordMap) {
    this.all = records;
    this.isChanged = true;
  }

  /** Stores what has changed. */
  store() {
    if (!this.isChanged) return;
    const { all, open, own, collection, values } = this;
    if (open && !all && countSettled(collection, open) <= mostUnsorted) {
      values.set(collection.parentKey, { ...own, [collection.kind.localProperty]: open });
    } else {
      for (const [key, value] of sorted(collection, this.everything())) values.set(key, value);
    }
  }

  /** The map in which a record stands, or may be put. */
  private holding(identity: string): RecordMap {
    const { all, open } = this;
    return open && !all && (identity in open || this.isNew(identity)) ? open : this.everything();
  }

  private isNew(identity: string): boolean {
    if (this.newcomers.has(identity)) return true;
    const isFound = this.values.mayHave(settledKey(this.collection.parentKey), identity);
    if (isFound || this.newcomers.size === mostNewcomers) return false;
    this.newcomers.add(identity);
    return true;
  }

  private everything(): RecordMap {
    const read = (key: string) => this.values.get<CollectionValue>(key);
    return (this.all ??= recordsIn(this.collection, keysOf(this.collection).map(read)) ?? this.waiting());
  }
}

function isSorted({ kind }: RecordCollection, value: CollectionValue | null): boolean {
  return !!value?.settled && value.settled.feedVersion === kind.settling?.version;
}

function countSettled({ kind }: RecordCollection, records: RecordMap): number {
  return Object.values(records).filter((record) => record && kind.settling?.isSettled(record)).length;
}

/** What has to be stored for a collection to hold these records, by its keys. */
function sorted(collection: RecordCollection, records: RecordMap): [key: string, value: CollectionValue][] {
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
  return [
    [parentKey, { farmId, [localProperty]: open, settled: { feedVersion: settling.version, abridged } }],
    [settledKey(parentKey), { farmId, [localProperty]: settled }],
  ];
}
