import { moveToIdentity, recordsUnderLocalIds } from './local-ids';
import { allUnstored, type QueuedRecords } from './queued-record';
import { applyLostResponse } from './record-changes';
import { type RecordRef, type RecordTransaction } from './record-transaction';

/** The records of a queue that `recover` changes. */
export function unfinishedIn(queue: QueuedRecords): RecordRef[] {
  return [...recordsUnderLocalIds(queue), ...allUnstored(queue)];
}

/**
 * Runs before anything else is read or changed. What was on its way when the app ended is saved, since the response is lost.
 * Records of earlier versions are moved to their identity.
 */
export function recover(tx: RecordTransaction) {
  for (const ref of recordsUnderLocalIds(tx.queue())) moveToIdentity(tx, ref);
  for (const ref of allUnstored(tx.queue())) applyLostResponse(tx, ref);
}
