import { type FeedRecord } from '@/records/feed-object-base';
import { type FeedObjectDefinition } from '@/records/feed-object-definition';

import { everyWaiting, isLocalOnlyOrphanedRecord } from './queued-record';
import { type PlacedRecord, type RecordPlace, type RecordStep } from './record-step';
import { isFormerVersion, isNewer, isSameVersion, rememberVersion, renew, takeOver } from './record-versions';

/** A record on its way to the server. */
export interface PostedRecord extends PlacedRecord {
  /** What waited in the queue when the post began: a later save has another version. */
  readonly version?: string;
}

/** A record as a user has left it is stored, and waits. */
export function save(step: RecordStep, place: PlacedRecord) {
  const { definition, record } = place;
  const known = step.stored(place);
  if (known) follow(definition, record, known);
  step.put(place, record);
  enqueue(step, place, record);
}

/** A record of its own is posted before it is stored; otherwise what waits is posted, if anything does. */
export function beginPost(
  step: RecordStep,
  place: RecordPlace & { record?: FeedRecord },
): PostedRecord | undefined {
  const { version, objectDetail } = step.waiting(place) ?? {};
  const record = place.record ?? objectDetail;
  if (!record) return undefined;
  step.markUnanswered(place, true);
  if (place.record) {
    // The server may have taken an earlier one that a full phone could not store.
    const earlier = step.unstored(place);
    if (earlier) rememberVersion(record, earlier.objectDetail);
    step.putUnstored(place, { objectType: place.definition.modelName, objectDetail: record, version });
  }
  return { ...place, record, version };
}

/** The server's copy of a posted record is kept, beneath what somebody has saved of it since. */
export function accept(step: RecordStep, posted: PostedRecord, copy: FeedRecord) {
  if (saveBeneath(step, posted, copy)) return;
  const known = step.stored(posted);
  step.dropFromQueue(posted);
  delete copy.updatedLocally;
  if (copy !== posted.record && posted.definition.merge(copy, posted.record)) {
    // Who knows what else it lacks: what was sent stands, and is sent again.
    takeOver(posted.record, copy);
    copy = posted.record;
    enqueue(step, posted, copy);
  }
  copy.storedUnder = posted.record.storedUnder;
  if (known) replace(step, posted, copy, known);
  // An earlier version of the app kept new records under an id of their own.
  const { localId } = posted.record;
  if (localId) step.drop({ ...posted, identity: localId });
  step.put(posted, copy);
}

/** No answer came to a record that was posted before it was stored: it is stored after all, and waits. */
export function saveUnanswered(step: RecordStep, posted: PostedRecord) {
  step.dropUnstored(posted);
  if (!saveBeneath(step, posted, posted.record)) save(step, posted);
  step.markUnanswered(posted, true);
}

/** Where somebody has saved a record since a post began, that goes on from the posted version. */
function saveBeneath(step: RecordStep, posted: PostedRecord, version: FeedRecord): boolean {
  const waiting = step.waiting(posted);
  if (!waiting || waiting.version === posted.version) return false;
  follow(posted.definition, waiting.objectDetail, version);
  step.put(posted, waiting.objectDetail);
  step.putInQueue(posted, waiting);
  return true;
}

/**
 * What stands at a place once the server has sent its copy. That is the copy, unless it is a version that was
 * replaced here, or something waits that the server hasn't seen yet. What the copy lacks of this device's goes to the
 * server again.
 */
export function receive(
  step: RecordStep,
  place: RecordPlace,
  copy: FeedRecord,
  here: FeedRecord | undefined,
): FeedRecord {
  const waiting = step.waiting(place);
  if (!here) return copy;

  const isOld = isFormerVersion(copy, here);
  const isRefused = waiting?.isUnanswered === false;
  const isSeen = isNewer(copy, here) && (isRefused || isSameVersion(copy, here));
  if (isOld || (waiting && !isSeen)) {
    follow(place.definition, here, copy);
    if (!waiting) renew(here, copy);
    enqueue(step, place, here);
    return here;
  }
  step.dropFromQueue(place);
  return replace(step, place, copy, here);
}

/** A record of this device takes the place of another version. */
function follow({ merge }: FeedObjectDefinition, record: FeedRecord, replaced: FeedRecord) {
  takeOver(record, replaced);
  rememberVersion(record, replaced);
  merge(record, replaced);
}

/**
 * The server's copy takes the place of a version of this device. What is missing there goes to the server again, unless
 * the record hasn't changed since it was whole: then only the download lacks it.
 */
function replace(step: RecordStep, place: RecordPlace, copy: FeedRecord, known: FeedRecord): FeedRecord {
  rememberVersion(copy, known);
  if (!place.definition.merge(copy, known)) return copy;
  if (copy.lastChanged && copy.lastChanged === known.lastChanged) return known;
  enqueue(step, place, copy);
  return copy;
}

export function dropOrphans(step: RecordStep) {
  for (const place of everyWaiting(step.queue()).filter(isLocalOnlyOrphanedRecord)) step.dropFromQueue(place);
}

function enqueue(step: RecordStep, place: RecordPlace, record: FeedRecord) {
  record.updatedLocally = true;
  const objectType = place.definition.modelName;
  // That an earlier one was refused says nothing of this one.
  const isUnanswered = step.waiting(place)?.isUnanswered || undefined;
  const version = crypto.randomUUID();
  step.putInQueue(place, { objectType, objectDetail: record, version, isUnanswered });
}
