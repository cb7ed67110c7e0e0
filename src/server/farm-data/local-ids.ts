import { recordKinds } from '@/records/record-lists';

import { everyWaiting, type QueuedRecords } from './queued-record';
import { receive } from './record-changes';
import { type RecordPlace, type RecordStep } from './record-step';
import { savedAfter } from './record-versions';

/** Where new records wait that an earlier version of the app has kept under an id of their own. */
export function localPlaces(queue: QueuedRecords): RecordPlace[] {
  return everyWaiting(queue).flatMap(({ waiting, ...place }) => {
    const { externalGUID, localId } = waiting.objectDetail;
    const kind = recordKinds.get(waiting.objectType);
    return kind && externalGUID && localId === place.identity ? { ...place, kind } : [];
  });
}

/** Brings such a record to the place where the server's copy of it will stand, or stands already. */
export function leaveLocalPlace(step: RecordStep, local: RecordPlace) {
  const waiting = step.waiting(local)!;
  const record = waiting.objectDetail;
  const place = { ...local, identity: local.kind.getExternalObjectId(record) };
  const known = step.stored(place);
  const later = step.waiting(place);
  step.dropFromQueue(local);
  step.drop(local);
  if (later) {
    const merged = receive(step, place, record, savedAfter(record, later.objectDetail));
    step.put(place, merged);
    step.putInQueue(place, { ...later, objectDetail: merged });
  } else {
    step.putInQueue(place, waiting);
    step.put(place, known ? receive(step, place, known, record) : record);
  }
}
