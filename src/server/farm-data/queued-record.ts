import { type AnyRecord } from '@/records/feed-object-base';

export const queueKey = 'queuedRecords';

/** A record that the server doesn't have yet in this form. */
export interface QueuedRecord {
  /** The type tag of its kind. */
  objectType: string;
  objectDetail: AnyRecord;
  /** Differs from one save to the next, so that an answer is never taken for that to a later save. */
  version: string;
  /** It was posted without an answer: the server may know it all the same. False once the server has refused it. */
  isUnanswered?: boolean;
}

/** What waits of one kind and farm, by the records' identities. */
export interface QueuedRecordGroup {
  farmId: number;
  /** Where the kind's records of this farm are stored. */
  parentKey: string;
  records: Record<string, QueuedRecord>;
  /** What was posted before it was stored, until the answer comes. */
  unstored?: Record<string, InFlightRecord>;
}

export interface InFlightRecord extends Omit<QueuedRecord, 'version'> {
  /** What waited when the post began. */
  version?: string;
}

export type QueuedRecords = Record<string, QueuedRecordGroup>;

/** A queue that was never written comes from its backup: the phone has cleared the database. */
export function queueFrom(stored: QueuedRecords | null, backup: string | null): QueuedRecords {
  return stored ?? (backup ? (JSON.parse(backup) as QueuedRecords) : {});
}

/** All that waits, and where. */
export function allQueued(queue: QueuedRecords) {
  return Object.values(queue).flatMap(({ farmId, parentKey, records }) =>
    Object.entries(records).map(([identity, waiting]) => ({ farmId, parentKey, identity, waiting })),
  );
}

/** What was on its way when the app ended, and where it belongs. */
export function allInFlight(queue: QueuedRecords) {
  return Object.values(queue).flatMap(({ farmId, parentKey, unstored = {} }) =>
    Object.entries(unstored).map(([identity, posted]) => ({ farmId, parentKey, identity, posted })),
  );
}

/** Whether the server may know this record, and others may have changed it. */
export function mayBeShared({ objectDetail: record, isUnanswered }: Omit<QueuedRecord, 'version'>): boolean {
  // What is known by its date may have been begun on another phone, too.
  return !!record.lastChanged || !record.externalGUID || !!isUnanswered;
}

/** Created and removed before the server ever heard of it. */
export function isLocalOnlyOrphanedRecord({ waiting }: { waiting: QueuedRecord }): boolean {
  const { objectDetail: record, isUnanswered } = waiting;
  const { mayBeReferenced, active, id } = record;
  return Object.hasOwn(record, 'externalGUID') && !mayBeReferenced && !active && !id && !isUnanswered;
}
