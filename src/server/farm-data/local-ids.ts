import { allQueued, type QueuedRecords } from './queued-record';
import { receive } from './record-changes';
import { type RecordRef, type RecordTransaction } from './record-transaction';
import { savedAfter } from './record-versions';

/**
 * Queued records that an earlier version of the app has stored under a local id instead of their identity. What the server
 * had made without an identity, it stored as "undefined".
 */
export function recordsUnderLocalIds(queue: QueuedRecords): RecordRef[] {
  return allQueued(queue).flatMap(({ queued, ...ref }) => {
    const { externalGUID, localId, id } = queued.objectDetail;
    return ref.identity === (externalGUID ? localId : id && 'undefined') ? ref : [];
  });
}

/** Moves such a record to its identity, and merges it with a version that is stored or queued there already. */
export function moveToIdentity(tx: RecordTransaction, local: RecordRef) {
  const queued = tx.queued(local)!;
  const record = queued.objectDetail;
  if (!record.externalGUID) record.storedUnder = String(record.id);
  const ref = { ...local, identity: local.kind.getExternalObjectId(record) };
  const stored = tx.stored(ref);
  const later = tx.queued(ref);
  tx.dropFromQueue(local);
  tx.drop(local);
  if (later) {
    receive(tx, ref, record, savedAfter(record, later.objectDetail));
    tx.putInQueue(ref, { ...later, objectDetail: tx.stored(ref)! });
  } else {
    tx.putInQueue(ref, queued);
    if (stored) receive(tx, ref, stored, record);
    else tx.put(ref, record);
  }
}
