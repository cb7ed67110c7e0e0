import { AppError } from '@/core/errors/app-error';
import { type AnyRecord } from '@/records/feed-object-base';

import { merge, type MergeRules, noteAnswers } from './merging';

/** A record as a user has entered or changed it. Whoever saves it tells what its user had seen. */
export interface Edit<T extends AnyRecord = AnyRecord> {
  readonly record: T;
  /** The version that was shown, and after it those that were saved from the same page. None of a new record. */
  readonly seen: readonly AnyRecord[];
  /** Nothing was entered just now, so what was entered before counts as no later than it was. */
  readonly keepsDate?: boolean;
}

/** All of the record has just been entered. */
export function asNew<T extends AnyRecord>(record: T): Edit<T> {
  return { record, seen: [] };
}

/** Throws if somebody has removed the record, and the edit that was saved didn't bring it back. */
export function stillThere<T extends AnyRecord>(saved: T): T {
  if (saved.active !== false) return saved;
  throw new AppError({ userVisibleMessage: 'This record has been removed meanwhile.' });
}

/** Nothing was changed: the record is only sent because others refer to it. */
export function unchanged<T extends AnyRecord>(record: T): Edit<T> {
  return isNeverSaved(record) ? asNew(record) : { record, seen: [record] };
}

/** A new treatment may already note what its cow was found with, but no answers. */
export function isNeverSaved({ entered, lastChanged }: AnyRecord): boolean {
  return !entered?.answers && !lastChanged;
}

/** The record as if its page were a phone that has been offline since it opened. */
export function asOnPage({ record, seen }: Edit, rules: MergeRules): AnyRecord {
  const asOpened: AnyRecord = { ...seen[0], entered: undefined, updatedLocally: false };
  const save = (before: AnyRecord, version: AnyRecord) => {
    // The page doesn't know what has given way on this phone.
    const { doses, finding } = version.entered ?? {};
    const entered = { answers: [], doses, finding };
    return noteAnswers({ ...version, entered, updatedLocally: true }, before, rules);
  };
  return [...seen.slice(1), record].reduce(save, asOpened);
}

/** Merges an edit with what is stored by now. */
export function mergeEdit<T extends AnyRecord>(edit: Edit<T>, stored: AnyRecord, rules: MergeRules): T {
  // `theirs` is what is stored here. Nothing in it is this user's own edit, or whatever was entered on this phone would win
  // over what they change now.
  const latest = { ...stored, entered: undefined, updatedLocally: false };
  const merged = merge(latest, asOnPage(edit, rules), rules);
  const { lastUpdatedDate, lastUpdatedUser } = edit.record;
  return { ...merged, updatedLocally: true, lastUpdatedDate, lastUpdatedUser } as AnyRecord as T;
}
