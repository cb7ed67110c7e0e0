import { migrateObject } from '@/records/data-migration';
import { type AnyRecord } from '@/records/feed-object-base';
import { type RecordKind } from '@/records/record-kind';
import { type StoredValues } from '@/server/storage/key-value-store';

import {
  type QueuedRecord,
  type QueuedRecordGroup,
  type QueuedRecords,
  queueFrom,
  queueKey,
  type UnstoredRecord,
} from './queued-record';
import { StoredCollection } from './stored-collection';

/** One farm's records of one kind: one stored value, and one group of the queue. */
export interface RecordCollection {
  readonly kind: RecordKind;
  readonly farmId: number;
  /** The key of both. */
  readonly parentKey: string;
}

export interface RecordRef extends RecordCollection {
  readonly identity: string;
}

export function collectionOf(kind: RecordKind, farmId: number): RecordCollection {
  return { kind, farmId, parentKey: kind.getParentDetailsKeyForFarm(farmId) };
}

/** A copy, normalised as on screens: otherwise what was filled in there would count as edited. */
export function asLoaded({ kind, farmId }: RecordRef, stored: AnyRecord): AnyRecord {
  return migrateObject(structuredClone(stored), kind, farmId);
}

export function refOf(kind: RecordKind, record: AnyRecord): RecordRef {
  if (!kind.methodName) throw new Error(`Only the server makes a ${kind.modelName}.`);
  const identity = kind.getExternalObjectId(record);
  if (!identity) throw new Error(`A ${kind.modelName} without an identity can't be stored.`);
  return { ...collectionOf(kind, kind.getFarmId(record)), identity };
}

/** Queued records of this farm and kind. After the phone has cleared its database, they are all there is until the next download. */
export function queuedIn({ parentKey }: RecordCollection, queue: QueuedRecords): RecordMap {
  const waiting = Object.entries(queue[parentKey]?.records ?? {});
  return Object.fromEntries(waiting.map(([identity, { objectDetail }]) => [identity, objectDetail]));
}

export interface RecordWithRef extends RecordRef {
  readonly record: AnyRecord;
}

export type RecordMap = Record<string, AnyRecord>;

/** Puts records into collections and the queue, or drops them. All changes of a transaction are stored at once, or none. */
export class RecordTransaction {
  queueChanged = false;
  private knownQueue?: QueuedRecords;
  private readonly collections = new Map<string, StoredCollection>();

  constructor(
    private readonly values: StoredValues,
    private readonly backup: string | null,
  ) {}

  stored(ref: RecordRef): AnyRecord | undefined {
    return this.collection(ref).find(ref.identity);
  }

  allStored(collection: RecordCollection): RecordMap {
    return this.collection(collection).readAll();
  }

  put(ref: RecordRef, record: AnyRecord) {
    this.collection(ref).put(ref.identity, record);
  }

  drop(ref: RecordRef) {
    this.collection(ref).drop(ref.identity);
  }

  replaceAll(collection: RecordCollection, records: RecordMap) {
    this.collection(collection).replace(records);
  }

  commit() {
    for (const collection of this.collections.values()) collection.store();
  }

  queue(): QueuedRecords {
    return (this.knownQueue ??= queueFrom(this.values.get<QueuedRecords>(queueKey), this.backup));
  }

  queued({ parentKey, identity }: RecordRef): QueuedRecord | undefined {
    return this.queue()[parentKey]?.records[identity];
  }

  putInQueue(ref: RecordRef, waiting: QueuedRecord) {
    this.changeGroup(ref, ({ records }) => (records[ref.identity] = waiting));
  }

  dropFromQueue(ref: RecordRef) {
    if (!this.queued(ref)) return;
    this.changeGroup(ref, ({ records }) => delete records[ref.identity]);
  }

  /** See `stateOf`. */
  mark(ref: RecordRef, state: 'posted' | 'refused') {
    const queued = this.queued(ref);
    if (queued) this.putInQueue(ref, { ...queued, isUnanswered: state === 'posted' });
  }

  unstored({ parentKey, identity }: RecordRef): UnstoredRecord | undefined {
    return this.queue()[parentKey]?.unstored?.[identity];
  }

  putUnstored(ref: RecordRef, posted: UnstoredRecord) {
    this.changeGroup(ref, (group) => (group.unstored = { ...group.unstored, [ref.identity]: posted }));
  }

  dropUnstored(ref: RecordRef) {
    if (!this.unstored(ref)) return;
    this.changeGroup(ref, ({ unstored }) => delete unstored![ref.identity]);
  }

  private collection(collection: RecordCollection): StoredCollection {
    const known = this.collections.get(collection.parentKey);
    if (known) return known;
    const stored = new StoredCollection(collection, this.values, () => queuedIn(collection, this.queue()));
    this.collections.set(collection.parentKey, stored);
    return stored;
  }

  private changeGroup({ farmId, parentKey }: RecordRef, change: (group: QueuedRecordGroup) => void) {
    const queue = this.queue();
    const group = (queue[parentKey] ??= { farmId, parentKey, records: {} });
    change(group);
    if ([group.records, group.unstored].every(isEmpty)) delete queue[parentKey];
    this.values.set(queueKey, queue);
    this.queueChanged = true;
  }
}

/** Without counting: a long queue is changed record by record. */
function isEmpty(map = {}): boolean {
  for (const _ in map) return false;
  return true;
}
