import { answerAt, answersOf, type AnswerPath, dropHoles, isDated, keptEntries, putAnswer } from './answers';
import { type FeedRecord } from './feed-object-base';

/** An answer that was changed on this phone. It stands on the record itself. */
export interface ChangedAnswer {
  readonly path: AnswerPath;
  /** All that it has taken the place of. */
  readonly before: readonly string[];
  /** Nothing where an earlier version of the app didn't note it. */
  readonly changed?: number;
  /** The server has had it. */
  readonly isSent?: boolean;
}

/** What was entered on this phone, kept beside the record. */
export interface Entered {
  readonly answers: readonly ChangedAnswer[];
  /** Versions of others on which answers of this phone were put again, by who saved them and when. */
  readonly putOn?: readonly string[];
  /** Tells what a person has saved here from what they had before. */
  readonly version?: string;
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

/** As many as may still be on their way to the server. */
const remembered = 20;

/** Two phones may put their answers on the same version at the same time, and only one of them arrives. */
const mostTimes = 2;

/** Who saved a version of a record, and when. The server's copy still bears it. */
function stampOf({ lastUpdatedUser, lastUpdatedDate }: FeedRecord): string {
  return `${lastUpdatedUser ?? ''} ${lastUpdatedDate}`;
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
  record.entered = { ...before.entered, answers: [...answers.values()] };
}

/** An earlier version of the app didn't note what was changed: then all that still waits may have been. */
function enteredOn(record: FeedRecord): readonly ChangedAnswer[] {
  const all = () => answersOf(record).map((path) => ({ path, before: [] }));
  return record.entered?.answers ?? (record.updatedLocally ? all() : []);
}

/** The server has taken all that was entered. */
export function noteSent(copy: FeedRecord, { entered }: FeedRecord): void {
  if (entered)
    copy.entered = { ...entered, answers: entered.answers.map((one) => ({ ...one, isSent: true })) };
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
  if (kept.length) keepPeriods(copy, here, entered, merging);
  putAgain(copy, here, entered, merging);
  merging.settle?.(copy, [theirs, here].sort(earlierFirst));

  const isSame = ({ path }: { path: AnswerPath }) => answerAt(copy, path) === answerAt(theirs, path);
  const left = entered
    .filter(({ path }) => answerAt(copy, path) === answerAt(here, path))
    .map((answer) => ({ ...answer, isSent: isSame(answer) }));
  copy.entered = { ...here.entered, answers: joined(copy.entered?.answers, left) };
  if (!kept.length && answersOf(theirs, copy).every((path) => isSame({ path }))) return false;

  // Who saved a version stays on it, unless a person has changed it here since.
  const putOn = here.entered?.putOn ?? [];
  const isOwn = here.updatedLocally && !putOn.includes(stampOf(here));
  if (isOwn || !copy.lastUpdatedDate) {
    const { lastUpdatedUser, lastUpdatedDate } = here;
    Object.assign(copy, { lastUpdatedUser, lastUpdatedDate });
  } else copy.entered = { ...copy.entered, putOn: [...putOn, stampOf(copy)].slice(-remembered) };
  return true;
}

/**
 * Where a copy still has an answer from before, the one of this phone stands. Any other is somebody else's: the one
 * that keeps milk or stock out longer holds, or else the later one. A copy doesn't tell whether somebody had seen what
 * they changed. But their phone knows, and puts it again in turn: so no phone goes on for ever.
 */
function putAgain(copy: FeedRecord, here: FeedRecord, entered: readonly ChangedAnswer[], merging: Merging) {
  const times = here.entered?.putOn?.filter((stamp) => stamp === stampOf(copy)).length ?? 0;
  const replaced = new Map(copy.entered?.answers.map(({ path, before }) => [String(path), before]));
  const isOpen = ({ path }: ChangedAnswer) => {
    const own = answerAt(here, path);
    return answerAt(copy, path) !== own && !isDated(copy, path) && !replaced.get(String(path))?.includes(own);
  };
  const open = (most: number) => entered.filter(({ isSent }) => !isSent || times < most).filter(isOpen);

  const isFromBefore = ({ path, before }: ChangedAnswer) => ['', ...before].includes(answerAt(copy, path));
  for (const { path } of open(mostTimes).filter(isFromBefore)) putAnswer(copy, path, here);

  // By now the copy tells how long it keeps milk out. Who has met the version that is here has put on it what holds.
  const isMet = stampOf(copy) === stampOf(here) && !here.updatedLocally;
  for (const { path, changed = Infinity } of open(isMet ? 0 : 1)) {
    const longer = longerWith(copy, path, here, merging);
    if (longer > 0 || (!longer && changed > (copy.lastUpdatedDate ?? 0))) putAnswer(copy, path, here);
  }
}

/** Whoever didn't know of a dose doesn't know either how long she is withheld for it. */
function keepPeriods(
  copy: FeedRecord,
  here: FeedRecord,
  entered: readonly ChangedAnswer[],
  merging: Merging,
) {
  for (const field of merging.periods ?? []) {
    const isEntered = entered.some(({ path }) => path[0] === field);
    if (!isEntered && longerWith(copy, [field], here, merging) > 0) putAnswer(copy, [field], here);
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
