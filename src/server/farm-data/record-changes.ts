import { migrateObject } from '@/records/data-migration';
import { type AnyRecord } from '@/records/feed-object-base';
import { dateOfSave, isLacking, keepEntries, merge, recordEdits, markSent } from '@/records/merge/merging';

import { allQueued, isLocalOnlyOrphanedRecord, mayBeShared } from './queued-record';
import {
  asLoaded,
  type ReferencedRecord,
  type RecordRef,
  type RecordTransaction,
} from './record-transaction';
import { isNewer, savedAfter, takeOver } from './record-versions';

/** A record on its way to the server. */
export interface PostedRecord extends ReferencedRecord {
  /** What waited in the queue when the post began: a later save has another version. */
  readonly version?: string;
  /** The server may know it, and others may have changed it. */
  readonly isShared: boolean;
}

/** A record as a user has left it is stored, and waits. */
export function save(tx: RecordTransaction, ref: ReferencedRecord) {
  applyEdit(tx, ref, tx.stored(ref));
  tx.put(ref, ref.record);
  enqueue(tx, ref, ref.record);
}

/** A record of its own is posted before it is stored; otherwise what waits is posted, if anything does. */
export function beginPost(
  tx: RecordTransaction,
  ref: RecordRef & { record?: AnyRecord },
): PostedRecord | undefined {
  const { version, objectDetail, isUnanswered } = tx.queued(ref) ?? {};
  const record = ref.record ?? objectDetail;
  if (!record) return undefined;
  const isShared = mayBeShared({ objectType: ref.kind.modelName, objectDetail: record, isUnanswered });
  tx.markUnanswered(ref, true);
  if (ref.record) {
    // The server may have taken an earlier one that a full phone could not store.
    applyEdit(tx, { ...ref, record }, tx.inFlight(ref)?.objectDetail ?? tx.stored(ref));
    tx.putInFlight(ref, { objectType: ref.kind.modelName, objectDetail: record, version });
  }
  return { ...ref, record, version, isShared };
}

/** The server's newest copy comes beneath what is about to be posted. Answers that as it is by then, if it still waits. */
export function mergeBeforePost(
  tx: RecordTransaction,
  posted: PostedRecord,
  copy: AnyRecord | undefined,
): PostedRecord | undefined {
  const known = tx.stored(posted);
  if (copy && !(known && isNewer(known, copy))) tx.put(posted, applyDownload(tx, posted, copy, known));
  const unstored = tx.inFlight(posted);
  if (!unstored) return beginPost(tx, { ...posted, record: undefined });
  const stored = tx.stored(posted);
  let { record } = posted;
  const isSavedSince = tx.queued(posted)?.version !== posted.version;
  if (stored && (isSavedSince || isNewer(stored, record))) {
    const latest = asLoaded(posted, stored);
    record = structuredClone(latest);
    merge(record, posted.record, posted.kind.mergeRules);
    record.updatedLocally = true;
    recordEdits(record, latest, posted.kind.mergeRules);
  }
  const version = tx.queued(posted)?.version;
  tx.putInFlight(posted, { ...unstored, objectDetail: record, version });
  return { ...posted, record, version };
}

/** Notes what the user has changed, and puts it on what has been stored since their page loaded the record. */
function applyEdit(tx: RecordTransaction, ref: ReferencedRecord, stored: AnyRecord | undefined) {
  const { record, kind } = ref;
  const known = stored && asLoaded(ref, stored);
  const loaded = loadedBy(tx, ref, known);
  record.updatedLocally = true;
  if (record.lastUpdatedDate) record.lastUpdatedDate = dateOfSave(record.lastUpdatedDate, known);
  if (!known) return recordEdits(record, loaded, kind.mergeRules);
  tx.remember({ ...ref, record: known });
  takeOver(record, known);
  if (loaded !== known) {
    const { fields } = kind.mergeRules ?? {};
    recordEdits(record, { ...loaded, entered: undefined, updatedLocally: false }, { fields });
    const merged = { ...structuredClone(known), entered: undefined };
    merge(merged, record, { ...kind.mergeRules, withholdingFields: [] });
    Object.assign(record, merged, { updatedLocally: true });
  }
  keepEntries(record, known, kind.mergeRules);
  recordEdits(record, known, kind.mergeRules);
}

/**
 * What the user's page had, before they changed it. Where nobody knows any more, all may have been changed. A record
 * that is known by its date may be begun more than once.
 */
function loadedBy(tx: RecordTransaction, ref: ReferencedRecord, known: AnyRecord | undefined): AnyRecord {
  const { externalGUID, lastChanged, entered } = ref.record;
  const isBegun = !lastChanged && !entered;
  if (isBegun && !externalGUID) return {};
  return tx.loadedAs(ref, known) ?? (isBegun ? (known ?? ref.record) : {});
}

/** The server's copy of a posted record is kept, beneath what somebody has saved of it since. */
export function applyResponse(tx: RecordTransaction, posted: PostedRecord, copy: AnyRecord) {
  delete copy.updatedLocally;
  copy.storedUnder = posted.record.storedUnder;
  copy.entered = posted.record.entered;
  const later = savedSince(tx, posted);
  for (const version of [copy, later]) if (version) markSent(version, copy, posted.kind.mergeRules);
  const known = tx.stored(posted);
  if (known) tx.remember({ ...posted, record: known });
  if (later) tx.put(posted, saveOn(tx, posted, copy, later));
  else if (isLacking(copy, posted.record, posted.kind.mergeRules)) {
    // Who knows what else it lacks: what was sent stands. It is sent once more, in case that the server has lost it.
    const { record } = posted;
    const { isSentAgain } = record.entered ?? {};
    takeOver(record, copy);
    markSent(record, copy, posted.kind.mergeRules);
    tx.put(posted, record);
    tx.dropFromQueue(posted);
    delete record.updatedLocally;
    if (!isSentAgain) enqueue(tx, posted, record);
    record.entered = { answers: [], ...record.entered, isSentAgain: true };
  } else {
    tx.dropFromQueue(posted);
    tx.put(posted, copy);
  }
  // An earlier version of the app kept new records under an id of their own.
  const { localId } = posted.record;
  if (localId && localId !== posted.identity) tx.drop({ ...posted, identity: localId });
}

/** No answer came to a record that was posted before it was stored: it is stored after all, and waits. */
export function applyLostResponse(tx: RecordTransaction, begun: PostedRecord) {
  // News may have come beneath it since its post began.
  const { objectDetail: record, version } = tx.inFlight(begun) ?? { ...begun, objectDetail: begun.record };
  const posted = { ...begun, record, version };
  tx.dropInFlight(posted);
  const later = savedSince(tx, posted);
  const known = tx.stored(posted);
  // A download came first, since the app had ended meanwhile.
  if (!later && known && isNewer(known, posted.record)) {
    return tx.put(posted, applyDownload(tx, posted, structuredClone(known), posted.record));
  }
  tx.put(posted, later ? saveOn(tx, posted, posted.record, later) : posted.record);
  enqueue(tx, posted, posted.record);
  tx.markUnanswered(posted, true);
}

/** What somebody has saved since a post began, which knew nothing of its outcome. */
function savedSince(tx: RecordTransaction, posted: PostedRecord): AnyRecord | undefined {
  const waiting = tx.queued(posted);
  return waiting?.version === posted.version ? undefined : waiting?.objectDetail;
}

/** It was saved later, whatever the phone's clock says. */
function saveOn(
  tx: RecordTransaction,
  posted: PostedRecord,
  version: AnyRecord,
  later: AnyRecord,
): AnyRecord {
  return applyDownload(tx, posted, version, savedAfter(version, later));
}

/** What stands at a place once the server has sent its copy: that, with what it doesn't know yet of this device's. */
export function applyDownload(
  tx: RecordTransaction,
  ref: RecordRef,
  copy: AnyRecord,
  here: AnyRecord | undefined,
): AnyRecord {
  if (!here) return copy;
  const isNoted = here.entered || here.updatedLocally;
  if (isNoted || isNewer(copy, here)) tx.remember({ ...ref, record: here });
  if (isNoted) migrateObject(copy, ref.kind, ref.farmId);
  const hasNews = merge(copy, here, ref.kind.mergeRules);
  // The record hasn't changed since it was whole: only the download lacks something.
  if (hasNews && !here.updatedLocally && copy.lastChanged && copy.lastChanged === here.lastChanged)
    return here;
  takeOver(copy, here);
  if (hasNews) enqueue(tx, ref, copy);
  else tx.dropFromQueue(ref);
  return copy;
}

export function dropOrphans(tx: RecordTransaction) {
  for (const ref of allQueued(tx.queue()).filter(isLocalOnlyOrphanedRecord)) tx.dropFromQueue(ref);
}

function enqueue(tx: RecordTransaction, ref: RecordRef, record: AnyRecord) {
  record.updatedLocally = true;
  const objectType = ref.kind.modelName;
  // That an earlier one was refused says nothing of this one.
  const isUnanswered = tx.queued(ref)?.isUnanswered || undefined;
  const version = crypto.randomUUID();
  if (record.entered) record.entered = { ...record.entered, version };
  tx.putInQueue(ref, { objectType, objectDetail: record, version, isUnanswered });
}
