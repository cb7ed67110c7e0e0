import { migrateObject } from '@/records/data-migration';
import { type AnyRecord } from '@/records/feed-object-base';
import { dateOfSave, isLacking, keepEntries, merge, noteChanges, noteSent } from '@/records/merging';

import { everyWaiting, isLocalOnlyOrphanedRecord, mayBeShared } from './queued-record';
import { asLoaded, type PlacedRecord, type RecordPlace, type RecordStep } from './record-step';
import { isNewer, savedAfter, takeOver } from './record-versions';

/** A record on its way to the server. */
export interface PostedRecord extends PlacedRecord {
  /** What waited in the queue when the post began: a later save has another version. */
  readonly version?: string;
  /** The server may know it, and others may have changed it. */
  readonly isShared: boolean;
}

/** A record as a user has left it is stored, and waits. */
export function save(step: RecordStep, place: PlacedRecord) {
  note(step, place, step.stored(place));
  step.put(place, place.record);
  enqueue(step, place, place.record);
}

/** A record of its own is posted before it is stored; otherwise what waits is posted, if anything does. */
export function beginPost(
  step: RecordStep,
  place: RecordPlace & { record?: AnyRecord },
): PostedRecord | undefined {
  const { version, objectDetail, isUnanswered } = step.waiting(place) ?? {};
  const record = place.record ?? objectDetail;
  if (!record) return undefined;
  const isShared = mayBeShared({ objectType: place.kind.modelName, objectDetail: record, isUnanswered });
  step.markUnanswered(place, true);
  if (place.record) {
    // The server may have taken an earlier one that a full phone could not store.
    note(step, { ...place, record }, step.unstored(place)?.objectDetail ?? step.stored(place));
    step.putUnstored(place, { objectType: place.kind.modelName, objectDetail: record, version });
  }
  return { ...place, record, version, isShared };
}

/** The server's newest copy comes beneath what is about to be posted. Answers that as it is by then, if it still waits. */
export function hear(
  step: RecordStep,
  posted: PostedRecord,
  copy: AnyRecord | undefined,
): PostedRecord | undefined {
  const known = step.stored(posted);
  if (copy && !(known && isNewer(known, copy))) step.put(posted, receive(step, posted, copy, known));
  const unstored = step.unstored(posted);
  if (!unstored) return beginPost(step, { ...posted, record: undefined });
  const stored = step.stored(posted);
  let { record } = posted;
  const isSavedSince = step.waiting(posted)?.version !== posted.version;
  if (stored && (isSavedSince || isNewer(stored, record))) {
    const latest = asLoaded(posted, stored);
    record = structuredClone(latest);
    merge(record, posted.record, posted.kind.merging);
    record.updatedLocally = true;
    noteChanges(record, latest, posted.kind.merging);
  }
  const version = step.waiting(posted)?.version;
  step.putUnstored(posted, { ...unstored, objectDetail: record, version });
  return { ...posted, record, version };
}

/** Notes what the user has changed, and puts it on what has been stored since their page loaded the record. */
function note(step: RecordStep, place: PlacedRecord, stored: AnyRecord | undefined) {
  const { record, kind } = place;
  const known = stored && asLoaded(place, stored);
  const loaded = loadedBy(step, place, known);
  record.updatedLocally = true;
  if (record.lastUpdatedDate) record.lastUpdatedDate = dateOfSave(record.lastUpdatedDate, known);
  if (!known) return noteChanges(record, loaded);
  step.remember({ ...place, record: known });
  takeOver(record, known);
  if (loaded !== known) {
    noteChanges(record, { ...loaded, entered: undefined, updatedLocally: false });
    const merged = { ...structuredClone(known), entered: undefined };
    merge(merged, record, { ...kind.merging, periods: [] });
    Object.assign(record, merged, { updatedLocally: true });
  }
  keepEntries(record, known);
  noteChanges(record, known, kind.merging);
}

/**
 * What the user's page had, before they changed it. Where nobody knows any more, all may have been changed. A record
 * that is known by its date may be begun more than once.
 */
function loadedBy(step: RecordStep, place: PlacedRecord, known: AnyRecord | undefined): AnyRecord {
  const { externalGUID, lastChanged, entered } = place.record;
  const isBegun = !lastChanged && !entered;
  if (isBegun && !externalGUID) return {};
  return step.loadedAs(place, known) ?? (isBegun ? (known ?? place.record) : {});
}

/** The server's copy of a posted record is kept, beneath what somebody has saved of it since. */
export function accept(step: RecordStep, posted: PostedRecord, copy: AnyRecord) {
  delete copy.updatedLocally;
  copy.storedUnder = posted.record.storedUnder;
  copy.entered = posted.record.entered;
  const later = savedSince(step, posted);
  for (const version of [copy, later]) if (version) noteSent(version, copy);
  const known = step.stored(posted);
  if (known) step.remember({ ...posted, record: known });
  if (later) step.put(posted, saveOn(step, posted, copy, later));
  else if (isLacking(copy, posted.record, posted.kind.merging)) {
    // Who knows what else it lacks: what was sent stands. It is sent once more, in case that the server has lost it.
    const { record } = posted;
    const { isSentAgain } = record.entered ?? {};
    takeOver(record, copy);
    noteSent(record, copy);
    step.put(posted, record);
    step.dropFromQueue(posted);
    delete record.updatedLocally;
    if (!isSentAgain) enqueue(step, posted, record);
    record.entered = { answers: [], ...record.entered, isSentAgain: true };
  } else {
    step.dropFromQueue(posted);
    step.put(posted, copy);
  }
  // An earlier version of the app kept new records under an id of their own.
  const { localId } = posted.record;
  if (localId && localId !== posted.identity) step.drop({ ...posted, identity: localId });
}

/** No answer came to a record that was posted before it was stored: it is stored after all, and waits. */
export function saveUnanswered(step: RecordStep, begun: PostedRecord) {
  // News may have come beneath it since its post began.
  const { objectDetail: record, version } = step.unstored(begun) ?? { ...begun, objectDetail: begun.record };
  const posted = { ...begun, record, version };
  step.dropUnstored(posted);
  const later = savedSince(step, posted);
  const known = step.stored(posted);
  // A download came first, since the app had ended meanwhile.
  if (!later && known && isNewer(known, posted.record)) {
    return step.put(posted, receive(step, posted, structuredClone(known), posted.record));
  }
  step.put(posted, later ? saveOn(step, posted, posted.record, later) : posted.record);
  enqueue(step, posted, posted.record);
  step.markUnanswered(posted, true);
}

/** What somebody has saved since a post began, which knew nothing of its outcome. */
function savedSince(step: RecordStep, posted: PostedRecord): AnyRecord | undefined {
  const waiting = step.waiting(posted);
  return waiting?.version === posted.version ? undefined : waiting?.objectDetail;
}

/** It was saved later, whatever the phone's clock says. */
function saveOn(step: RecordStep, posted: PostedRecord, version: AnyRecord, later: AnyRecord): AnyRecord {
  return receive(step, posted, version, savedAfter(version, later));
}

/** What stands at a place once the server has sent its copy: that, with what it doesn't know yet of this device's. */
export function receive(
  step: RecordStep,
  place: RecordPlace,
  copy: AnyRecord,
  here: AnyRecord | undefined,
): AnyRecord {
  if (!here) return copy;
  const isNoted = here.entered || here.updatedLocally;
  if (isNoted || isNewer(copy, here)) step.remember({ ...place, record: here });
  if (isNoted) migrateObject(copy, place.kind, place.farmId);
  const hasNews = merge(copy, here, place.kind.merging);
  // The record hasn't changed since it was whole: only the download lacks something.
  if (hasNews && !here.updatedLocally && copy.lastChanged && copy.lastChanged === here.lastChanged)
    return here;
  takeOver(copy, here);
  if (hasNews) enqueue(step, place, copy);
  else step.dropFromQueue(place);
  return copy;
}

export function dropOrphans(step: RecordStep) {
  for (const place of everyWaiting(step.queue()).filter(isLocalOnlyOrphanedRecord)) step.dropFromQueue(place);
}

function enqueue(step: RecordStep, place: RecordPlace, record: AnyRecord) {
  record.updatedLocally = true;
  const objectType = place.kind.modelName;
  // That an earlier one was refused says nothing of this one.
  const isUnanswered = step.waiting(place)?.isUnanswered || undefined;
  const version = crypto.randomUUID();
  if (record.entered) record.entered = { ...record.entered, version };
  step.putInQueue(place, { objectType, objectDetail: record, version, isUnanswered });
}
