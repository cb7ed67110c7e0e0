import { type AnyRecord } from '@/records/feed-object-base';
import { type FeedPostPayload, type FeedPostResult } from '@/server/transport/server-messages';

import { type PostedRecord } from './record-changes';
import { asLoaded } from './record-transaction';

/** What the server has said of a posted record. */
export interface PostResult {
  readonly posted: PostedRecord;
  /** The server's version, or the one sent if the response has none; `undefined` if the record was refused. */
  readonly copy?: AnyRecord;
  readonly error?: string;
}

/** How records are put into payloads, and which result is about which record. */
export interface PostForm {
  payloadsOf(posted: readonly PostedRecord[]): FeedPostPayload[];
  matchResults(results: readonly (FeedPostResult | null)[], posted: readonly PostedRecord[]): PostResult[];
}

/** Fields that only this phone uses. */
const notSent = { storedUnder: undefined, entered: undefined, formerVersions: undefined } satisfies AnyRecord;
const notSentAlone = { ...notSent, updatedLocally: undefined, localId: undefined, localFarmId: undefined };

/** The server takes or refuses each record. */
export const oneByOne: PostForm = {
  payloadsOf: (posted) => posted.map((ref) => buildPostRequestPayload([ref], notSentAlone)),
  /**
   * Results should come in the order of the request. If one of them names a record at another index, only results that name
   * a record are used, and the other records have no answer.
   */
  matchResults(results, posted) {
    // The record at the same index first: months of hygiene checks have the same identity on several farms.
    const named = results.map((result, index) =>
      [posted[index], ...posted].find((ref) => ref && isCopyOf(ref, result?.result?.object)),
    );
    const isReordered = named.some((ref, index) => ref && ref !== posted[index]);
    return results.flatMap((result, index) => {
      const ref = isReordered ? named[index] : posted[index];
      return result && ref ? resultOf(ref, result) : [];
    });
  },
};

/** The server takes all of these records, which are of one kind, or none. */
export const together: PostForm = {
  payloadsOf: (posted) => [buildPostRequestPayload(posted, notSent)],
  matchResults: ([result], posted) => posted.map((ref) => resultOf(ref, result)),
};

function buildPostRequestPayload(batch: readonly PostedRecord[], without: AnyRecord): FeedPostPayload {
  const [{ kind }] = batch;
  const [object, ...others] = batch.map((ref) => ({ ...asLoaded(ref, ref.record), ...without }));
  const content = others.length
    ? { name: kind.methodNameBatch!, objects: [object, ...others] }
    : { name: kind.methodName!, object };
  return { channel: kind.channel, method: { ...content, returnTargetObject: true } };
}

function resultOf(posted: PostedRecord, result: FeedPostResult | null): PostResult {
  if (!result?.successful) return { posted, error: result?.error };
  const { objects, object } = result.result ?? {};
  const copy = (objects ?? [object]).find((copy) => isCopyOf(posted, copy));
  return { posted, copy: copy ?? posted.record };
}

/** Some records that the server has created have no GUID: these are compared by their `id`, if they have one. */
function isCopyOf({ kind, identity, record }: PostedRecord, copy?: AnyRecord | null): boolean {
  if (!copy || !Object.keys(copy).length) return false;
  const isWithoutGuid = !copy.externalGUID && !record.externalGUID;
  const isSameId = isWithoutGuid && (!record.id || copy.id === record.id);
  return kind.getExternalObjectId(isSameId ? { ...copy, storedUnder: identity } : copy) === identity;
}
