import { type FeedRecord } from '@/records/feed-object-base';

/** A record as one save left it. */
interface SavedVersion {
  /** Differs from one save to the next, so that an answer is never taken for that to a later save. */
  version: string;
  objectDetail: FeedRecord;
}

/** A record that the server doesn't have yet in this form. */
export interface QueuedRecord extends SavedVersion {
  /** The type tag of its kind. */
  objectType: string;
  /** What was posted without an answer: the server may have it all the same. */
  sent?: { version: string; savedBy: string }[];
}

/** What waits of one kind and farm, by the records' identities. */
export interface QueuedRecordGroup {
  farmId: number;
  /** Where the kind's records of this farm are stored. */
  parentKey: string;
  records: Record<string, QueuedRecord>;
}

export type QueuedRecords = Record<string, QueuedRecordGroup>;

/** A queue that was never written comes from its backup: the phone has cleared the database. */
export function queueFrom(stored: QueuedRecords | null, backup: string | null): QueuedRecords {
  return stored ?? (backup ? (JSON.parse(backup) as QueuedRecords) : {});
}

/** All that waits, and where. */
export function everyWaiting(queue: QueuedRecords) {
  return Object.values(queue).flatMap(({ records, ...group }) =>
    Object.entries(records).map(([identity, waiting]) => ({ ...group, identity, waiting })),
  );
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

/** The server's copy bears the stamps of the save that it came from. */
function savedBy({ lastUpdatedUser, lastUpdatedDate }: FeedRecord): string {
  return `${lastUpdatedUser} ${lastUpdatedDate}`;
}

/** From now on the server may have this version, whether its answer arrives or not. */
export function noteSent(waiting: QueuedRecord, { version, objectDetail }: SavedVersion = waiting) {
  const others = waiting.sent?.filter((earlier) => earlier.version !== version) ?? [];
  waiting.sent = [...others, { version, savedBy: savedBy(objectDetail) }];
}

/** The answer has come: this version can't turn up unexpected any more. */
export function noteAnswered(waiting: QueuedRecord, version: string | undefined) {
  waiting.sent = waiting.sent?.filter((earlier) => earlier.version !== version);
}

/** Created and removed before the server ever heard of it. */
export function isLocalOnlyOrphanedRecord({ objectDetail: record, sent }: QueuedRecord): boolean {
  return (
    Object.hasOwn(record, 'externalGUID') &&
    !record.mayBeReferenced &&
    !record.active &&
    !record.id &&
    !sent?.length
  );
}

/**
 * Whether a waiting record stays when the server sends its own copy. It doesn't when the server has accepted a
 * later version from elsewhere, or has this very one. When the copy is an earlier version from this device, whose
 * answer was lost, the later edit goes on from there.
 */
export function shouldRestoreQueuedRecord(waiting: QueuedRecord, copy: FeedRecord): boolean {
  const own = copy.lastUpdatedDate && waiting.sent?.findLast((sent) => sent.savedBy === savedBy(copy));
  if (own && own.version === waiting.version) return false;
  if (own) takeOver(waiting.objectDetail, copy);
  return !isNewer(copy, waiting.objectDetail);
}
