import { moveToIdentity, recordsUnderLocalIds } from './local-ids';
import { allQueued, allUnstored, type QueuedRecords } from './queued-record';
import { applyLostResponse } from './record-changes';
import { type RecordRef, type RecordTransaction } from './record-transaction';

/** The records of a queue that `recover` changes. */
export function unfinishedIn(queue: QueuedRecords): RecordRef[] {
  return [...recordsUnderLocalIds(queue), ...queuedByFirstVersions(queue), ...allUnstored(queue)];
}

/** They didn't note which records they had posted, so the server may have any of these, and others may have changed it. */
function queuedByFirstVersions(queue: QueuedRecords) {
  return allQueued(queue).filter(({ queued }) => !queued.version);
}

/**
 * Runs before anything else is read or changed. What was on its way when the app ended is saved, since the response is lost.
 * So is all that the first versions of the app have queued, under its identity.
 */
export function recover(tx: RecordTransaction) {
  // They stored a record before they queued it, and may have been closed in between. What they sent was what was stored.
  for (const { queued, ...ref } of queuedByFirstVersions(tx.queue())) {
    const stored = tx.stored(ref);
    if (stored?.updatedLocally) tx.putInQueue(ref, { ...queued, objectDetail: stored });
  }
  for (const ref of recordsUnderLocalIds(tx.queue())) moveToIdentity(tx, ref);
  for (const { queued, ...ref } of queuedByFirstVersions(tx.queue())) {
    tx.dropFromQueue(ref);
    tx.putUnstored(ref, queued);
  }
  for (const ref of allUnstored(tx.queue())) applyLostResponse(tx, ref);
}
