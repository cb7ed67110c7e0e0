import { type FeedRecord } from '@/records/feed-object-base';

/** A record that the server doesn't have yet in this form. */
export interface QueuedRecord {
  /** The type tag of its kind. */
  objectType: string;
  objectDetail: FeedRecord;
  /** Differs from one save to the next, so that an answer is never taken for that to a later save. */
  version: string;
}

/** What waits of one kind and farm, by the records' identities. */
export interface QueuedRecordGroup {
  farmId: number;
  /** Where the kind's records of this farm are stored. */
  parentKey: string;
  records: Record<string, QueuedRecord>;
  /** What was posted without an answer, oldest first: the server may have it all the same. */
  sent?: Record<string, Stamp[]>;
  /** What was posted before it was stored, until the answer comes. */
  unstored?: Record<string, QueuedRecord>;
}

export type QueuedRecords = Record<string, QueuedRecordGroup>;

/** Who saved a record, and when. The server's copy still bears it. */
export type Stamp = string;

/** A queue that was never written comes from its backup: the phone has cleared the database. */
export function queueFrom(stored: QueuedRecords | null, backup: string | null): QueuedRecords {
  return stored ?? (backup ? (JSON.parse(backup) as QueuedRecords) : {});
}

/** All that waits, and where. */
export function everyWaiting(queue: QueuedRecords) {
  return Object.values(queue).flatMap(({ farmId, parentKey, records, sent }) =>
    Object.entries(records).map(([identity, waiting]) => {
      return { farmId, parentKey, identity, waiting, sent: sent?.[identity] ?? [] };
    }),
  );
}

/** What was on its way when the app ended, and where it belongs. */
export function everyUnstored(queue: QueuedRecords) {
  return Object.values(queue).flatMap(({ farmId, parentKey, unstored = {} }) =>
    Object.entries(unstored).map(([identity, posted]) => ({ farmId, parentKey, identity, posted })),
  );
}

export function stampOf({ lastUpdatedUser, lastUpdatedDate }: FeedRecord): Stamp {
  return `${lastUpdatedUser} ${lastUpdatedDate}`;
}

/**
 * The server's number and its stamp of the last change stay with a record that was saved from an older copy:
 * otherwise the server would seem not to know it, or to have been changed by somebody else.
 */
export function takeOver(record: FeedRecord, known: FeedRecord | undefined) {
  if (!known) return;
  if (!record.id && known.id) record.id = known.id;
  if (isNewer(known, record)) record.lastChanged = known.lastChanged;
}

export function isNewer(one: FeedRecord, other: FeedRecord): boolean {
  return (one.lastChanged ?? 0) > (other.lastChanged ?? 0);
}

/** Created and removed before the server ever heard of it. */
export function isLocalOnlyOrphanedRecord(record: FeedRecord, sent: readonly Stamp[]): boolean {
  const { mayBeReferenced, active, id } = record;
  return Object.hasOwn(record, 'externalGUID') && !mayBeReferenced && !active && !id && !sent.length;
}

/**
 * Whether a waiting record stays when the server sends its own copy. It doesn't when the server has accepted a
 * later version from elsewhere, or has this very one. When the copy is an earlier version from this device, whose
 * answer was lost, the later edit goes on from there.
 */
export function shouldRestoreQueuedRecord(
  waiting: FeedRecord,
  copy: FeedRecord,
  sent: readonly Stamp[],
): boolean {
  if (copy.lastUpdatedDate && sent.includes(stampOf(copy))) {
    if (stampOf(copy) === stampOf(waiting)) return false;
    takeOver(waiting, copy);
  }
  return !isNewer(copy, waiting);
}
