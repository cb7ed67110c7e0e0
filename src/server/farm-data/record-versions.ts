import { type FeedRecord } from '@/records/feed-object-base';

/** As many as people make of one record while a request may still be on its way. */
const rememberedVersions = 20;

/** Who saved a version of a record, and when. The server's copy still bears it. */
function stampOf({ lastUpdatedUser, lastUpdatedDate }: FeedRecord): string | undefined {
  return lastUpdatedDate ? `${lastUpdatedUser ?? undefined} ${lastUpdatedDate}` : undefined;
}

/**
 * Whether a copy is a version that `record` has replaced. A request that was given up on may reach the server long
 * after a later one, and an old version then comes back as if it were new.
 */
export function isFormerVersion(copy: FeedRecord, { formerVersions = [] }: FeedRecord): boolean {
  const stamp = stampOf(copy);
  return !!stamp && formerVersions.includes(stamp);
}

/** Whether the server has taken this very version. */
export function isSameVersion(copy: FeedRecord, record: FeedRecord): boolean {
  return !!stampOf(copy) && stampOf(copy) === stampOf(record);
}

/** By the server's own count. */
export function isNewer(one: FeedRecord, other: FeedRecord): boolean {
  return (one.lastChanged ?? 0) > (other.lastChanged ?? 0);
}

/** The same version may come without a word of who has saved it. */
function isHalfStamped(one: FeedRecord, other: FeedRecord): boolean {
  return one.lastUpdatedDate === other.lastUpdatedDate && !(one.lastUpdatedUser && other.lastUpdatedUser);
}

/** To be called when a record takes the place of another version of it. */
export function rememberVersion(record: FeedRecord, replaced: FeedRecord) {
  const versions = new Set([...(replaced.formerVersions ?? []), ...(record.formerVersions ?? [])]);
  const [stamp, own] = [stampOf(replaced), stampOf(record)];
  if (stamp && own && stamp !== own && !isHalfStamped(record, replaced)) versions.add(stamp);
  if (versions.size) record.formerVersions = [...versions].slice(-rememberedVersions);
}

/**
 * The server's number and its stamp of the last change stay with a record that was saved from an older copy:
 * otherwise the server would seem not to know it, or to have been changed by somebody else.
 */
export function takeOver(record: FeedRecord, known: FeedRecord) {
  if (!record.id && known.id) record.id = known.id;
  if (isNewer(known, record)) record.lastChanged = known.lastChanged;
}

/**
 * A version that takes the place of an old one once more gets a stamp of its own. Otherwise two phones could each
 * take the other's version for the old one, without end.
 */
export function renew(record: FeedRecord, old: FeedRecord) {
  const before = { ...record };
  record.lastUpdatedDate = Math.max(record.lastUpdatedDate ?? 0, old.lastUpdatedDate ?? 0) + 1;
  rememberVersion(record, before);
}
