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
import { StoredShelf } from './stored-shelf';

/** One kind's records of one farm. */
export interface RecordShelf {
  readonly kind: RecordKind;
  readonly farmId: number;
  /** Under which they are stored, and their group in the queue. */
  readonly parentKey: string;
}

/** A record's shelf, and its identity there. */
export interface RecordPlace extends RecordShelf {
  readonly identity: string;
}

export function shelfOf(kind: RecordKind, farmId: number): RecordShelf {
  return { kind, farmId, parentKey: kind.getParentDetailsKeyForFarm(farmId) };
}

/** With what the app fills in when it reads a record: that, nobody has changed. */
export function asLoaded({ kind, farmId }: RecordPlace, stored: AnyRecord): AnyRecord {
  return migrateObject(structuredClone(stored), kind, farmId);
}

export function placeOf(kind: RecordKind, record: AnyRecord): RecordPlace {
  if (!kind.methodName) throw new Error(`Only the server makes a ${kind.modelName}.`);
  const identity = kind.getExternalObjectId(record);
  if (!identity) throw new Error(`A ${kind.modelName} without an identity can't be stored.`);
  return { ...shelfOf(kind, kind.getFarmId(record)), identity };
}

/** All that there is of a shelf once the phone has cleared its database, until the next download. */
export function waitingOn({ parentKey }: RecordShelf, queue: QueuedRecords): RecordMap {
  const waiting = Object.entries(queue[parentKey]?.records ?? {});
  return Object.fromEntries(waiting.map(([identity, { objectDetail }]) => [identity, objectDetail]));
}

export interface PlacedRecord extends RecordPlace {
  readonly record: AnyRecord;
}

type QueuePlace = Omit<RecordPlace, 'kind'>;
export type RecordMap = Record<string, AnyRecord>;

/** Versions that somebody may still be looking at, or changing. */
export type ReplacedVersions = Map<string, AnyRecord>;
const mostReplaced = 100;

function versionKey({ parentKey, identity, record }: PlacedRecord): string {
  return [parentKey, identity, record.entered?.version, record.lastChanged].join(' ');
}

/**
 * One step of the record store. All that ever happens to records is that they are put into or dropped from a
 * farm's map, and put into or dropped from the queue; what one step does happens together or not at all.
 */
export class RecordStep {
  /** Whether this step has changed what waits. */
  queueChanged = false;
  private knownQueue?: QueuedRecords;
  private readonly shelves = new Map<string, StoredShelf>();

  constructor(
    private readonly values: StoredValues,
    private readonly backup: string | null,
    private readonly replaced: ReplacedVersions,
  ) {}

  stored(place: RecordPlace): AnyRecord | undefined {
    return this.shelf(place).find(place.identity);
  }

  /** The version that a page has loaded: what is known now, or what that has taken the place of lately. */
  loadedAs(place: PlacedRecord, known: AnyRecord | undefined): AnyRecord | undefined {
    const key = versionKey(place);
    const isKnown = known && versionKey({ ...place, record: known }) === key;
    return this.replaced.get(key) ?? (isKnown ? known : undefined);
  }

  /** To be called before another version takes the place of this one. */
  remember(place: PlacedRecord) {
    this.replaced.set(versionKey(place), asLoaded(place, place.record));
    const [oldest] = this.replaced.keys();
    if (this.replaced.size > mostReplaced) this.replaced.delete(oldest);
  }

  put(place: RecordPlace, record: AnyRecord) {
    this.shelf(place).put(place.identity, record);
  }

  drop(place: RecordPlace) {
    this.shelf(place).drop(place.identity);
  }

  /** Puts these records in the place of all that the shelf has. */
  replaceAll(shelf: RecordShelf, records: RecordMap) {
    this.shelf(shelf).replace(records);
  }

  /** To be called when nothing more is changed. */
  end() {
    for (const shelf of this.shelves.values()) shelf.store();
  }

  queue(): QueuedRecords {
    return (this.knownQueue ??= queueFrom(this.values.get<QueuedRecords>(queueKey), this.backup));
  }

  waiting({ parentKey, identity }: QueuePlace): QueuedRecord | undefined {
    return this.queue()[parentKey]?.records[identity];
  }

  putInQueue(place: QueuePlace, waiting: QueuedRecord) {
    this.changeGroup(place, ({ records }) => (records[place.identity] = waiting));
  }

  dropFromQueue(place: QueuePlace) {
    if (!this.waiting(place)) return;
    this.changeGroup(place, ({ records }) => delete records[place.identity]);
  }

  /** Whether the server may know what waits here. */
  markUnanswered(place: QueuePlace, isUnanswered: boolean) {
    const waiting = this.waiting(place);
    if (waiting) this.putInQueue(place, { ...waiting, isUnanswered });
  }

  unstored({ parentKey, identity }: QueuePlace): UnstoredRecord | undefined {
    return this.queue()[parentKey]?.unstored?.[identity];
  }

  putUnstored(place: QueuePlace, posted: UnstoredRecord) {
    this.changeGroup(place, (group) => (group.unstored = { ...group.unstored, [place.identity]: posted }));
  }

  dropUnstored(place: QueuePlace) {
    if (!this.unstored(place)) return;
    this.changeGroup(place, ({ unstored }) => delete unstored![place.identity]);
  }

  private shelf(shelf: RecordShelf): StoredShelf {
    const known = this.shelves.get(shelf.parentKey);
    if (known) return known;
    const stored = new StoredShelf(shelf, this.values, () => waitingOn(shelf, this.queue()));
    this.shelves.set(shelf.parentKey, stored);
    return stored;
  }

  private changeGroup({ farmId, parentKey }: QueuePlace, change: (group: QueuedRecordGroup) => void) {
    const queue = this.queue();
    const group = (queue[parentKey] ??= { farmId, parentKey, records: {} });
    change(group);
    if ([group.records, group.unstored].every(isEmpty)) delete queue[parentKey];
    this.values.set(queueKey, queue);
    this.queueChanged = true;
  }
}

/** Counts nothing: a long queue is changed record by record. */
function isEmpty(map = {}): boolean {
  for (const _ in map) return false;
  return true;
}
