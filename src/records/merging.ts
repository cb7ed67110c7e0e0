import { split } from '@/core/lists/split';

import { answerAt, answersOf, type AnswerPath, dropHoles, isDated, keptEntries, putAnswer } from './answers';
import { type FeedRecord } from './feed-object-base';

/** An answer that was changed on this phone. It stands on the record itself. */
export interface ChangedAnswer {
  readonly path: AnswerPath;
  /** All that it has taken the place of. */
  readonly before: readonly string[];
  /** Nothing where an earlier version of the app didn't note it. */
  readonly changed?: number;
}

/** What was entered on this phone, kept beside the record. */
export interface Entered {
  readonly answers: readonly ChangedAnswer[];
  /** How often in a row this phone has put answers again, each time on what was made of its version before. */
  readonly times?: number;
  /** Tells what a person has saved here from what they had before. */
  readonly version?: string;
  /** How many doses a form has asked for, and how many it has become since, one after the other. */
  readonly doses?: readonly [asked: number, planned: number];
}

/** What is particular to a kind where two people have changed a record before they heard of each other. */
export interface Merging {
  /** Until when a record keeps milk or stock out. Of two answers, the one that does so longer holds. */
  readonly until?: (record: FeedRecord) => number;
  /** Answers that hold for the doses which somebody else didn't know of. */
  readonly periods?: readonly string[];
  /** Puts in order what has come together of two versions, the earlier one first. */
  readonly settle?: (merged: FeedRecord, versions: readonly FeedRecord[]) => void;
}

/** Else two phones would go on for ever where each person has set back what the other had answered. */
const mostTimes = 2;

/**
 * What a phone makes of two versions is dated a millisecond after the later one. No person saves so soon after
 * another: so the phones see which version was made of which.
 */
const soon = 50;
type Dated = Pick<FeedRecord, 'lastUpdatedDate'>;

export function isSoonAfter(earlier: number | undefined, date: number | undefined): boolean {
  const since = date! - earlier!;
  return since > 0 && since < soon;
}

/** Whatever the phone's clock says, a person's save comes after what was known then, and not so soon. */
export function dateAfter(record: Dated, { lastUpdatedDate = 0 }: Dated): void {
  if (record.lastUpdatedDate)
    record.lastUpdatedDate = Math.max(record.lastUpdatedDate, lastUpdatedDate + 2 * soon);
}

/** Notes what a person has changed of a record, of which `before` is what this phone had. */
export function noteChanges(record: FeedRecord, before: FeedRecord): void {
  if (record === before) {
    record.entered = { answers: [] };
    return;
  }
  const answers = new Map(enteredOn(before).map((answer) => [String(answer.path), answer]));
  for (const path of answersOf(before, record)) {
    const [was, is] = [before, record].map((version) => answerAt(version, path));
    if (was === is) continue;
    const replaced = new Set(answers.get(String(path))?.before).add(was);
    replaced.delete(is);
    answers.set(String(path), { path, before: [...replaced], changed: record.lastUpdatedDate });
  }
  const { doses } = record.entered ?? {};
  record.entered = { ...before.entered, doses, answers: [...answers.values()], times: 0 };
}

/** An earlier version of the app didn't note what was changed: then all that still waits may have been. */
function enteredOn(record: FeedRecord): readonly ChangedAnswer[] {
  const all = () => answersOf(record).map((path) => ({ path, before: [] }));
  return record.entered?.answers ?? (record.updatedLocally ? all() : []);
}

/** What has an identity is never deleted, only taken back. Answers whether anything was lacking. */
export function keepEntries(record: FeedRecord, version: FeedRecord): boolean {
  const kept = keptEntries(record, version);
  for (const path of kept) putAnswer(record, path, version);
  return kept.length > 0;
}

/**
 * Puts on a copy from elsewhere what was entered here and whoever saved it didn't know. Answers whether there was
 * anything, of which the server has to hear.
 */
export function merge(copy: FeedRecord, here: FeedRecord, merging: Merging = {}): boolean {
  const entered = enteredOn(here);
  const kept = keptEntries(copy, here);
  if (!here.updatedLocally && !entered.length && !kept.length) return false;

  for (const version of [copy, here]) dropHoles(version);
  const theirs = structuredClone(copy);
  for (const path of kept) putAnswer(copy, path, here);
  // Whoever didn't know of a dose doesn't know either how long she is withheld for it.
  if (kept.length) putLongerPeriods(copy, here, merging, entered);
  putAgain(copy, here, entered, merging);
  const versions = [theirs, here].sort(earlierFirst);
  merging.settle?.(copy, versions);

  const isSameOn = (version: FeedRecord) => (path: AnswerPath) =>
    answerAt(copy, path) === answerAt(version, path);
  const left = entered.flatMap((answer) =>
    isSameOn(here)(answer.path) ? answer : (replacedOn(copy, here, answer) ?? []),
  );
  copy.entered = { ...here.entered, answers: joined(copy.entered?.answers, left) };
  if (!kept.length && answersOf(theirs, copy).every(isSameOn(theirs))) return false;

  // Who saved it last stays on it.
  const { lastUpdatedUser, lastUpdatedDate } = versions[1];
  const isNew = here.updatedLocally && earlierFirst(theirs, here) < 0;
  const date = isNew ? lastUpdatedDate : lastUpdatedDate && lastUpdatedDate + 1;
  Object.assign(copy, { lastUpdatedUser, lastUpdatedDate: date });
  copy.entered = { ...copy.entered, times: 1 + ((isMadeOf(theirs, here) && here.entered?.times) || 0) };
  return true;
}

/** An answer that has taken the place of one from here is kept like that one: whoever knew neither may send it off. */
function replacedOn(copy: FeedRecord, here: FeedRecord, answer: ChangedAnswer): ChangedAnswer | undefined {
  const { path, before } = answer;
  if (['', ...before].includes(answerAt(copy, path))) return undefined;
  return { path, before: [...before, answerAt(here, path)], changed: copy.lastUpdatedDate };
}

/** Whoever made the copy has had the version that is here, as its date tells. */
function isMadeOf(copy: FeedRecord, here: FeedRecord): boolean {
  if (here.updatedLocally || copy.lastUpdatedUser !== here.lastUpdatedUser) return false;
  return isSoonAfter(here.lastUpdatedDate, copy.lastUpdatedDate);
}

/**
 * Where a copy still has an answer from before, the one of this phone stands. Any other is somebody else's: the one
 * that keeps milk or stock out longer holds, or else the later one, unless whoever gave it has had the one of this
 * phone. At first a copy doesn't tell. But their phone knows, and puts it again in turn.
 */
function putAgain(copy: FeedRecord, here: FeedRecord, entered: readonly ChangedAnswer[], merging: Merging) {
  const isKnown = isMadeOf(copy, here);
  const replaced = new Map(copy.entered?.answers.map(({ path, before }) => [String(path), before]));
  const open = entered.filter(({ path }) => {
    const own = answerAt(here, path);
    return answerAt(copy, path) !== own && !isDated(copy, path) && !replaced.get(String(path))?.includes(own);
  });
  const isFromBefore = ({ path, before }: ChangedAnswer) => ['', ...before].includes(answerAt(copy, path));
  const [old, others] = split(open, isFromBefore);
  const isInVain = isKnown && (here.entered?.times ?? 0) >= mostTimes;
  for (const { path } of old) {
    if (!isInVain || longerWith(copy, path, here, merging) > 0) putAnswer(copy, path, here);
  }
  // By now the copy tells how long it keeps milk out.
  for (const { path, changed = Infinity } of isKnown ? [] : others) {
    const longer = longerWith(copy, path, here, merging);
    if (longer > 0 || (!longer && changed > (copy.lastUpdatedDate ?? 0))) putAnswer(copy, path, here);
  }
}

/** Puts on a record the periods of a version that keep milk out longer. */
export function putLongerPeriods(
  record: FeedRecord,
  version: FeedRecord,
  merging: Merging,
  entered: readonly ChangedAnswer[] = [],
): void {
  for (const field of merging.periods ?? []) {
    const isEntered = entered.some(({ path }) => path[0] === field);
    if (!isEntered && longerWith(record, [field], version, merging) > 0) putAnswer(record, [field], version);
  }
}

/** By how much longer a record would keep milk or stock out with the answer of another version. */
function longerWith(record: FeedRecord, path: AnswerPath, version: FeedRecord, { until }: Merging): number {
  if (!until) return 0;
  const other = structuredClone(record);
  putAnswer(other, path, version);
  return until(other) - until(record) || 0;
}

function earlierFirst(one: FeedRecord, other: FeedRecord): number {
  return (one.lastUpdatedDate ?? 0) - (other.lastUpdatedDate ?? 0);
}

function joined(
  others: readonly ChangedAnswer[] = [],
  own: readonly ChangedAnswer[],
): readonly ChangedAnswer[] {
  const places = new Set(own.map(({ path }) => String(path)));
  return [...others.filter(({ path }) => !places.has(String(path))), ...own];
}
