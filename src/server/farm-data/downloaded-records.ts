import { type AnyRecord } from '@/records/feed-object-base';

import { queueForgotten, receive } from './record-changes';
import {
  queuedIn,
  type RecordCollection,
  type RecordMap,
  type RecordRef,
  type RecordTransaction,
} from './record-transaction';
import { isNewer } from './record-versions';

/**
 * Merges downloaded records with what is newer on this phone. `newsSince` has the identities of those of which the
 * download may lack the latest version.
 */
export function applyDownload(
  tx: RecordTransaction,
  collection: RecordCollection,
  received: RecordMap,
  newsSince: ReadonlySet<string>,
  isIncremental: boolean,
) {
  const refs = [...new Set([...Object.keys(received), ...newsSince])].map((identity) => ({
    ...collection,
    identity,
  }));
  for (const ref of refs) {
    const [theirs, mine] = [received[ref.identity], tx.stored(ref)];
    // The server sends null for a record whose data it leaves out.
    const isOutdated = !theirs || (mine && newsSince.has(ref.identity) && isNewer(mine, theirs));
    if (!isOutdated) receiveOrKeep(tx, ref, theirs, mine);
  }
  if (isIncremental) return;
  queueForgotten(tx, collection, received);
  const latest: RecordMap = {};
  for (const ref of refs) {
    const record = tx.stored(ref);
    if (record) latest[ref.identity] = record;
  }
  tx.replaceAll(collection, Object.assign(latest, queuedIn(collection, tx.queue())));
}

/** An odd record must not stop the others from being stored. */
function receiveOrKeep(tx: RecordTransaction, ref: RecordRef, theirs: AnyRecord, mine?: AnyRecord) {
  try {
    receive(tx, ref, theirs, mine);
  } catch (failure) {
    console.error(`What has come of ${ref.parentKey} ${ref.identity} could not be merged:`, failure);
  }
}
