import { type AnyRecord } from '@/records/feed-object-base';
import { dateOfSave } from '@/records/merge/merging';

/** Compares the server's times of the last change. */
export function isNewer(one: AnyRecord, other: AnyRecord): boolean {
  return (one.lastChanged ?? 0) > (other.lastChanged ?? 0);
}

/**
 * `record` with the identity, and the server's `id` and `lastChanged`, of another version. Without them, it would look like
 * a new record, or like one that others have changed.
 */
export function withServerStamps(record: AnyRecord, { externalGUID, id, lastChanged }: AnyRecord): AnyRecord {
  return {
    ...record,
    externalGUID: record.externalGUID || externalGUID,
    id: record.id || id,
    lastChanged: isNewer({ lastChanged }, record) ? lastChanged : record.lastChanged,
  };
}

/** Returns `record` and its edits dated after `version`: the user saved it later, but before the response came. */
export function savedAfter(version: AnyRecord, record: AnyRecord): AnyRecord {
  const { lastUpdatedDate, entered } = record;
  if (!lastUpdatedDate) return record;
  const after = (date: number) => dateOfSave(date, version);
  const answers = entered?.answers.map((edit) => (edit.date ? { ...edit, date: after(edit.date) } : edit));
  return {
    ...record,
    lastUpdatedDate: after(lastUpdatedDate),
    entered: answers && { ...entered, answers },
  };
}
