import { type AnyRecord } from '@/records/feed-object-base';

import { mergeAndQueue } from './record-changes';
import {
  queuedIn,
  type RecordCollection,
  type RecordMap,
  type RecordRef,
  type RecordTransaction,
} from './record-transaction';
import { isNewer } from './record-versions';

/**
 * Merges downloaded records with what is newer on this phone. `postedSince` has the identities of those of which the
 * download may lack the latest version.
 */
export function applyDownload(
  tx: RecordTransaction,
  collection: RecordCollection,
  received: RecordMap,
  postedSince: ReadonlySet<string>,
  isIncremental: boolean,
) {
  const records: RecordMap = {};
  for (const identity of new Set([...Object.keys(received), ...postedSince])) {
    const ref = { ...collection, identity };
    const [theirs, mine] = [received[identity], tx.stored(ref)];
    // The server sends null for a record whose data it leaves out.
    const isOutdated = !theirs || (mine && postedSince.has(identity) && isNewer(mine, theirs));
    const record = isOutdated ? mine : mergeOrKeep(tx, ref, theirs, mine);
    if (!record) continue;
    records[identity] = record;
    // Another record may be merged with it.
    tx.put(ref, record);
  }
  Object.assign(records, queuedIn(collection, tx.queue()));
  if (!isIncremental) return tx.replaceAll(collection, records);
  for (const identity in records) tx.put({ ...collection, identity }, records[identity]);
}

/** An odd record must not stop the others from being stored. */
function mergeOrKeep(tx: RecordTransaction, ref: RecordRef, theirs: AnyRecord, mine?: AnyRecord): AnyRecord {
  try {
    return mergeAndQueue(tx, ref, theirs, mine);
  } catch (failure) {
    console.error(`What has come of ${ref.parentKey} ${ref.identity} could not be merged:`, failure);
    return mine ?? theirs;
  }
}
