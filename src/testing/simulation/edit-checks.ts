import { longestUnaware } from '@/records/merge/merging';

import { type FieldEdit, type RecordLog, type Save, type SavedRecord, Violation } from './record-log';

type SavedEdit = Save & { readonly edit: FieldEdit };

/** An answer that nobody who saw it has changed, and what became of it. */
interface Outcome {
  readonly log: RecordLog;
  readonly save: SavedEdit;
  readonly value: unknown;
  /** What the server has in the end. */
  readonly final: unknown;
  /** All edits of the same field. */
  readonly edits: readonly SavedEdit[];
  /** What a version has in the field. */
  valueIn(version: object): unknown;
}

/**
 * Checks that, once all phones are in sync, (1) no overwritten value has reappeared, and (2) no longer withholding was
 * lost unless somebody who had seen it shortened it.
 */
export function checkEdits(log: RecordLog, record: SavedRecord) {
  const all = log.saves.filter((save): save is SavedEdit => !!save.edit);
  for (const save of all.filter((one) => log.mustKeep(one))) {
    const { field, value, isWithholding } = save.edit;
    const edits = all.filter(({ edit }) => edit.field === field);
    const changes = edits.filter(({ edit }) => edit.before === value);
    if (changes.some((one) => log.mustKeep(one) || log.hasArrived(one))) continue;
    const valueIn = (version: object) => (version as Record<string, unknown>)[field];
    const final = valueIn(record);
    const outcome = { log, save, value, final, edits, valueIn };
    const isBroken = hasReappeared(outcome) || (isWithholding && isLonger(value, final));
    if (!isBroken || Object.values(exceptions).some((isExcused) => isExcused(outcome))) continue;
    throw new Violation(
      `the server has ${field} ${final} of ${log.key}, but ${save.id} has entered ${value}`,
    );
  }
}

function hasReappeared({ log, save, value, final, edits, valueIn }: Outcome): boolean {
  // Where a later answer took its place, without having seen it, that one is checked.
  const taken = log.versions('taken').map(({ version }) => valueIn(version));
  const next = taken[taken.lastIndexOf(value) + 1];
  const isReplaced = edits.slice(edits.indexOf(save)).some(({ edit }) => edit.value === next);
  return !isReplaced && pastOf(save.edit.before, edits).includes(final);
}

/** What two people, or an app that doesn't ask first, may do to an answer. `edit-checks.spec.ts` has examples of each. */
export const exceptions = {
  /**
   * Whoever gives a dose withholds milk for as long as their own page says, until somebody shortens that who knows of the
   * dose.
   */
  cameWithDose: ({ log, save, value, final, edits, valueIn }) => {
    const unaware = log.saves.filter(({ entry }) => entry && !entry(save.record));
    const periods = unaware.flatMap(({ record }) => [valueIn(record), save.edit.before]);
    const longer = periods.filter((one) => isLonger(one, value));
    return pastOf(final, edits).some((one) => longer.includes(one));
  },

  /** A period gives way to a longer one. If that is shortened on the same phone, the first one doesn't come back. */
  wasShortenedHere: ({ save, value, final, edits }) =>
    isLonger(value, final) &&
    edits
      .slice(edits.indexOf(save) + 1)
      .some(({ device, edit }) => device === save.device && isLonger(edit.before, value)),

  /** Somebody replaced it without knowing it, but to its phone that looked like a knowing change. */
  seemedKnown: (outcome) =>
    replacements(outcome.save, outcome).some(({ isUnaware, seemsUnaware }) => isUnaware && !seemsUnaware),

  /** Somebody shortened a longer period, but the phone where that was entered couldn't tell that they had seen it. */
  seemedUnaware: (outcome) => {
    const { value, final, edits } = outcome;
    const longer = edits.find(({ edit }) => edit.value === final && isLonger(final, value));
    return !!longer && replacements(longer, outcome).some(({ seemsUnaware }) => seemsUnaware);
  },

  /** It had given way to a longer period, and came back when somebody shortened that one. */
  wasHidden: ({ log, final, edits, valueIn }) =>
    edits.some(
      ({ id, device, edit }) =>
        isLonger(edit.before, final) &&
        isLonger(final, edit.value) &&
        log
          .versions('stored', device)
          .some(({ version }) => version.save === id && valueIn(version) === final),
    ),

  /** It gave way to such a period that came back. Phones only remember what gives way to a new one. */
  gaveWayToHidden: ({ log, value, final, edits, valueIn }) =>
    isLonger(value, final) &&
    edits.some((hidden) => {
      const later = log.versions('stored', hidden.device).filter(({ at }) => at > log.when(hidden, 'begun'));
      return (
        isLonger(hidden.edit.value, value) &&
        edits.some(({ edit }) => edit.before === hidden.edit.value) &&
        later.some(({ version }) => isLonger(valueIn(version), hidden.edit.value))
      );
    }),

  /** Another app has saved an old copy, in which the field had been changed more than once since. */
  cameFromOldCopy: ({ log, save, value, valueIn }) =>
    log.versions('taken', 'office').some(({ time, version }) => {
      const stored = log.versions('stored', save.device);
      const look = stored.findIndex((one) => one.time >= time);
      const known = [...stored.slice(0, look).map((one) => valueIn(one.version)), value];
      const latest = known.filter((one, index) => one !== known[index - 1]).slice(-2);
      return stored[look]?.at > log.when(save, 'begun') && !latest.includes(valueIn(version));
    }),
} satisfies Record<string, (outcome: Outcome) => boolean>;

/** Each time that a version without an answer took its place on the server. */
function replacements({ device, edit }: SavedEdit, { log, valueIn }: Outcome) {
  const hasAnswer = ({ version }: { version: SavedRecord }) => valueIn(version) === edit.value;
  const taken = log.versions('taken');
  return taken.flatMap((next, index) => {
    const earlier = taken.slice(0, index);
    const first = earlier[earlier.findLastIndex((one) => !hasAnswer(one)) + 1];
    if (!first || hasAnswer(next)) return [];
    const isSoon = ({ time }: { time: number }) => time - first.time <= longestUnaware;
    // The phone that has entered the answer looks at the server's latest version some time later.
    const stored = log.versions('stored', device);
    const look = stored.findIndex((one) => one.at > next.at && one.time >= next.time);
    const seen = taken.find(({ time }) => time === stored[look]?.time);
    // While something waits there to be sent, only the server's answer tells that the rest has arrived.
    const hasHeard = stored
      .slice(0, look)
      .some((one) => one.time >= first.time && hasAnswer(one) && !one.version.updatedLocally);
    return {
      /** Its author didn't know the answer. */
      isUnaware: next.device === 'office' || isSoon(next),
      /** That phone thinks so, and puts the answer back. It knows other apps by the milliseconds. */
      seemsUnaware: !!seen && (!hasHeard || isSoon(seen) || seen.version.lastUpdatedDate! % 1000 > 0),
    };
  });
}

/** A value, and those that were overwritten on the way to it. */
function pastOf(value: unknown, edits: readonly SavedEdit[]): unknown[] {
  const entered = edits.find(({ edit }) => edit.value === value);
  return entered ? [value, ...pastOf(entered.edit.before, edits)] : [value];
}

function isLonger(one: unknown, other: unknown): boolean {
  return Number(one) > Number(other);
}
