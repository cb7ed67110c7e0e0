import { type AnyRecord } from '@/records/feed-object-base';
import { recordKinds } from '@/records/record-lists';

import { type RecordRef } from './record-transaction';

export const queueKey = 'queuedRecords';

/** A saved record that the server hasn't accepted yet. */
export interface QueuedRecord {
  /** The `modelName` of its kind. */
  objectType: string;
  objectDetail: AnyRecord;
  /** New with each save, so that the response to an earlier save isn't taken for that to a later one. */
  version: string;
  /** True once a post has begun, false after a refusal: see `stateOf`. */
  isUnanswered?: boolean;
  isSentAgain?: boolean;
}

/** Queued records of one kind and farm. */
export interface QueuedRecordGroup {
  farmId: number;
  /** The storage key of their collection. */
  parentKey: string;
  /** By identity. */
  records: Record<string, QueuedRecord>;
  /** Posted records that are only stored with the response. If the app ends before that, they are recovered from here. */
  unstored?: Record<string, UnstoredRecord>;
}

export interface UnstoredRecord extends Pick<QueuedRecord, 'objectType' | 'objectDetail'> {
  /** The version that was queued when the post began. */
  version?: string;
}

export type QueuedRecords = Record<string, QueuedRecordGroup>;

/** If there is no stored queue, the phone may have cleared the database: then the backup is used. */
export function queueFrom(stored: QueuedRecords | null, backup: string | null): QueuedRecords {
  return stored ?? (backup ? (JSON.parse(backup) as QueuedRecords) : {});
}

/** All queued records, but for those of kinds that only another version of the app knows. */
export function allQueued(queue: QueuedRecords) {
  return withRefs(queue, ({ records }) => records);
}

/** All that was posted before it was stored, and has no response. */
export function allUnstored(queue: QueuedRecords) {
  return withRefs(queue, ({ unstored }) => unstored);
}

function withRefs<T extends UnstoredRecord>(
  queue: QueuedRecords,
  recordsIn: (group: QueuedRecordGroup) => Record<string, T> | undefined,
): (RecordRef & { queued: T })[] {
  return Object.values(queue).flatMap((group) => {
    const { farmId, parentKey } = group;
    return Object.entries(recordsIn(group) ?? {}).flatMap(([identity, queued]) => {
      const kind = recordKinds.get(queued.objectType);
      return kind ? { kind, farmId, parentKey, identity, queued } : [];
    });
  });
}

/** What the server has of a record that waits to be sent, as far as this phone knows. */
export type QueueState =
  /** Nothing: only this phone has it. */
  | 'new'
  /** An earlier version, which others may have changed. */
  | 'changed'
  /** Maybe this version: a post of it has begun, and no response has come. It may never have left the phone. */
  | 'posted'
  /** The response to this version lacked part of it, so it is sent once more. */
  | 'sent again'
  /** It has refused this version, and not just a whole request. */
  | 'refused';

export function stateOf({
  objectDetail,
  isUnanswered,
  isSentAgain,
}: Omit<QueuedRecord, 'objectType' | 'version'>): QueueState {
  if (isUnanswered === false) return 'refused';
  if (isSentAgain) return 'sent again';
  if (isUnanswered) return 'posted';
  // A record without a GUID is identified by its date, and may have been created on another phone, too.
  return objectDetail.lastChanged || !objectDetail.externalGUID ? 'changed' : 'new';
}

/**
 * Whether a record was created and removed before the phone has tried to post it. It stays in the queue until something
 * else is answered.
 */
export function isOrphan({ queued }: { queued: QueuedRecord }): boolean {
  const { externalGUID, mayBeReferenced, active, id } = queued.objectDetail;
  const isKnown = !!id || !['new', 'refused'].includes(stateOf(queued));
  return !!externalGUID && active === false && !mayBeReferenced && !isKnown;
}
