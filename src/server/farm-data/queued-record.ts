import { type AnyRecord } from '@/records/feed-object-base';

export const queueKey = 'queuedRecords';

/** A saved record that the server hasn't accepted yet. */
export interface QueuedRecord {
  /** The `modelName` of its kind. */
  objectType: string;
  objectDetail: AnyRecord;
  /** New with each save, so that the response to an earlier save isn't taken for that to a later one. */
  version: string;
  /** True after a post without a response: the server may have the record. False after the server has refused it. */
  isUnanswered?: boolean;
  /** The server's response lacked part of the record, so it is sent once more. */
  isSentAgain?: boolean;
}

/** Queued records of one kind and farm. */
export interface QueuedRecordGroup {
  farmId: number;
  /** The storage key of their collection. */
  parentKey: string;
  /** By identity. */
  records: Record<string, QueuedRecord>;
  /** Records in flight that aren't stored yet. If the app ends before the response, they are recovered from here. */
  unstored?: Record<string, InFlightRecord>;
}

export interface InFlightRecord extends Omit<QueuedRecord, 'version'> {
  /** The version that was queued when the post began. */
  version?: string;
}

export type QueuedRecords = Record<string, QueuedRecordGroup>;

/** If there is no stored queue, the phone may have cleared the database: then the backup is used. */
export function queueFrom(stored: QueuedRecords | null, backup: string | null): QueuedRecords {
  return stored ?? (backup ? (JSON.parse(backup) as QueuedRecords) : {});
}

/** All queued records, with their references. */
export function allQueued(queue: QueuedRecords) {
  return Object.values(queue).flatMap(({ farmId, parentKey, records }) =>
    Object.entries(records).map(([identity, queued]) => ({ farmId, parentKey, identity, queued })),
  );
}

/** All records that were in flight when the app ended, with their references. */
export function allInFlight(queue: QueuedRecords) {
  return Object.values(queue).flatMap(({ farmId, parentKey, unstored = {} }) =>
    Object.entries(unstored).map(([identity, posted]) => ({ farmId, parentKey, identity, posted })),
  );
}

/**
 * What the server has of a record that waits to be sent, as far as this phone knows: nothing, an earlier version, maybe this
 * one (it was posted, but no response has come), or it has refused this version.
 */
export type QueueState = 'new' | 'changed' | 'unanswered' | 'refused';

export function stateOf({ objectDetail: record, isUnanswered }: Partial<QueuedRecord>): QueueState {
  if (isUnanswered !== undefined) return isUnanswered ? 'unanswered' : 'refused';
  // A record without a GUID is identified by its date, and may have been created on another phone, too.
  return record!.lastChanged || !record!.externalGUID ? 'changed' : 'new';
}

/** Others may have changed the record since. */
export const mayBeShared = (queued: Partial<QueuedRecord>) => stateOf(queued) !== 'new';

/** Whether a record was created and removed before it was ever sent. */
export function isLocalOnlyOrphanedRecord({ queued }: { queued: QueuedRecord }): boolean {
  const { objectDetail: record, isUnanswered } = queued;
  const { mayBeReferenced, active, id } = record;
  return Object.hasOwn(record, 'externalGUID') && !mayBeReferenced && !active && !id && !isUnanswered;
}
