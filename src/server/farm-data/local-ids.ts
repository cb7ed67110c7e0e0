import { recordKinds } from '@/records/record-lists';

import { allQueued, type QueuedRecords } from './queued-record';
import { applyDownload } from './record-changes';
import { type RecordRef, type RecordTransaction } from './record-transaction';
import { savedAfter } from './record-versions';

/** Where new records wait that an earlier version of the app has kept under an id of their own. */
export function localPlaces(queue: QueuedRecords): RecordRef[] {
  return allQueued(queue).flatMap(({ waiting, ...ref }) => {
    const { externalGUID, localId } = waiting.objectDetail;
    const kind = recordKinds.get(waiting.objectType);
    return kind && externalGUID && localId === ref.identity ? { ...ref, kind } : [];
  });
}

/** Brings such a record to the place where the server's copy of it will stand, or stands already. */
export function leaveLocalPlace(tx: RecordTransaction, local: RecordRef) {
  const waiting = tx.queued(local)!;
  const record = waiting.objectDetail;
  const ref = { ...local, identity: local.kind.getExternalObjectId(record) };
  const known = tx.stored(ref);
  const later = tx.queued(ref);
  tx.dropFromQueue(local);
  tx.drop(local);
  if (later) {
    const merged = applyDownload(tx, ref, record, savedAfter(record, later.objectDetail));
    tx.put(ref, merged);
    tx.putInQueue(ref, { ...later, objectDetail: merged });
  } else {
    tx.putInQueue(ref, waiting);
    tx.put(ref, known ? applyDownload(tx, ref, known, record) : record);
  }
}
