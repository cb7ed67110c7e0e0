import { recordKinds } from '@/records/record-lists';

import { moveToIdentity, recordsUnderLocalIds } from './local-ids';
import { allInFlight, mayBeShared, type QueuedRecords } from './queued-record';
import { applyLostResponse, type PostedRecord } from './record-changes';
import { type RecordRef, type RecordTransaction } from './record-transaction';

/** The records of a queue that `recover` changes. */
export function unfinishedIn(queue: QueuedRecords): RecordRef[] {
  return [...recordsUnderLocalIds(queue), ...lostPosts(queue)];
}

/**
 * Runs before anything else is read or changed. What was on its way when the app ended is saved, since the response is lost.
 * Records of earlier versions are moved to their identity.
 */
export function recover(tx: RecordTransaction) {
  for (const ref of recordsUnderLocalIds(tx.queue())) moveToIdentity(tx, ref);
  for (const posted of lostPosts(tx.queue())) applyLostResponse(tx, posted);
}

function lostPosts(queue: QueuedRecords): PostedRecord[] {
  return allInFlight(queue).flatMap(({ posted, ...ref }) => {
    const { objectType, objectDetail: record } = posted;
    const kind = recordKinds.get(objectType);
    return kind ? { ...ref, kind, record, isShared: mayBeShared(posted) } : [];
  });
}
