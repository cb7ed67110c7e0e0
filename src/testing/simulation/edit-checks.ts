import { sortedBy } from '@/core/lists/sorted-by';

import { type FieldEdit, holds, type LoggedSave, Violation } from './logged-save';

/** An edit of a field, and what became of it. */
interface Outcome {
  readonly save: LoggedSave;
  readonly edit: FieldEdit;
  /** What the server has in the end. */
  readonly final: unknown;
  /** All saves of the record. */
  readonly saves: readonly LoggedSave[];
  /** All edits of the same field. */
  readonly edits: readonly FieldEdit[];
  /** The values that were overwritten on the way to this edit, the latest first. */
  readonly overwritten: readonly unknown[];
}

type Exception = (outcome: Outcome) => boolean;

/**
 * Checks that, once all phones are in sync, (1) no overwritten value has reappeared, and (2) no longer withholding was
 * lost unless somebody who had seen it shortened it.
 */
export function checkEdits(recordKey: string, record: object, saves: readonly LoggedSave[]) {
  for (const save of saves) {
    const { id, edit, confirmed, cleared, unknowable } = save;
    if (!edit || !confirmed || cleared || unknowable) continue;
    const { field, value } = edit;
    const final = (record as Record<string, unknown>)[field];
    const edits = saves.flatMap((one) => (one.edit?.field === field ? one.edit : []));
    const outcome = { save, edit, final, saves, edits, overwritten: valuesBefore(edit, edits) };
    const found = `the server has ${field} ${final} of ${recordKey}`;
    if (hasReappeared(outcome)) throw new Violation(`${found} again, which ${id} has replaced with ${value}`);
    if (isLost(outcome)) throw new Violation(`${found}, but ${id} has entered ${value}, which is longer`);
  }
}

function hasReappeared(outcome: Outcome): boolean {
  const { edit, final, overwritten } = outcome;
  const exceptions = isLonger(final, edit.value) ? [...mayReappear, ...longerMayReappear] : mayReappear;
  return overwritten.includes(final) && !exceptions.some((holds) => holds(outcome));
}

function isLost(outcome: Outcome): boolean {
  const { edit, final } = outcome;
  return !!edit.isWithholding && isLonger(edit.value, final) && !mayBeLost.some((holds) => holds(outcome));
}

const mayBeLost: Exception[] = [wasSeenAndChanged, wasLongerMeanwhile];

/** Somebody who saw the value has overwritten it. */
function wasSeenAndChanged({ edit, edits }: Outcome): boolean {
  return edits.some(({ before }) => before === edit.value);
}

/** A still longer value held for some time, everywhere or on this phone, until somebody shortened that. */
function wasLongerMeanwhile({ save, edit, final, saves, edits }: Outcome): boolean {
  const laterHere = saves.filter(({ device, settled }) => device === save.device && settled! > save.settled!);
  const seenHere = laterHere.flatMap((one) => (one.edit?.field === edit.field ? one.edit.before : []));
  const last = edits.find(({ value }) => value === final);
  const seen = [...seenHere, ...(last ? valuesBefore(last, edits) : [])];
  return seen.some((value) => isLonger(value, edit.value));
}

const mayReappear: Exception[] = [cameWithDose, cameFromOtherApp];

/** Whoever gives a dose withholds milk for as long as their own phone says, and may not have heard of the edit. */
function cameWithDose({ save, edit, final, saves }: Outcome): boolean {
  const unseen = saves.filter(({ entry }) => entry && !entry(save.record));
  return unseen.some(
    ({ record }) => isLonger(final, edit.value) || (record as Record<string, unknown>)[edit.field] === final,
  );
}

/** Other apps don't download before they save: they may bring back what was changed twice since they last looked. */
function cameFromOtherApp(outcome: Outcome): boolean {
  const { save, edit, final, saves } = outcome;
  const earlier = saves.filter((one) => one.edit?.field === edit.field && one.accepted! < save.accepted!);
  const last = sortedBy(earlier, ({ accepted }) => [accepted!]).at(-1);
  const isChangedTwice = final !== (last?.edit ?? { value: edit.before }).value;
  // What waits on a phone for a connection has not been replaced on the server yet.
  const isReplaced = wasSeenAndChanged(outcome) || !save.accepted || (!!save.replaced && !save.corrected);
  return wasSavedByOtherApp(outcome) && (isReplaced || isChangedTwice);
}

/** Only where the value that has reappeared withholds milk or stock longer than the edit. */
const longerMayReappear: Exception[] = [
  wasSavedByOtherApp,
  wasOvertaken,
  wasHidden,
  wasForgotten,
  wasSentAgain,
  hasOverlapped,
];

/** What another app has saved has to be shortened twice. */
function wasSavedByOtherApp({ saves }: Outcome): boolean {
  return saves.some(({ device }) => device === 'office');
}

/** A late request has brought it back after another longer value had held in its place. */
function wasOvertaken({ save, edit, ...outcome }: Outcome): boolean {
  return !!save.overtaken && rivalsOf(outcome).some((value) => isLonger(value, edit.value));
}

/** It had given way to a still longer value, and came back when that was shortened: once, until it was shortened itself. */
function wasHidden({ final, ...outcome }: Outcome): boolean {
  const shortened = outcome.edits.filter(({ before }) => before === final);
  return shortened.length < 2 && rivalsOf(outcome).some((value) => isLonger(value, final));
}

/** The phone has lost its database, and with it what had been shortened there. */
function wasForgotten({ save, final, saves }: Outcome): boolean {
  return saves.some(
    ({ device, cleared, edit }) => device === save.device && cleared && edit?.before === final,
  );
}

/** The phone that entered it doesn't know yet that it has arrived, and sends it again. */
function wasSentAgain({ edit, final, saves }: Outcome): boolean {
  return saves.some(({ unanswered, record }) => unanswered && holds({ ...edit, value: final }, record));
}

/** Two phones edited the field at nearly the same time: neither can tell whether the other had seen its value. */
function hasOverlapped({ save, saves, overwritten }: Outcome): boolean {
  return (
    !!save.overlapped || saves.some(({ overlapped, edit }) => overlapped && overwritten.includes(edit?.value))
  );
}

/** The values of the field that don't belong to the edit's own past. */
function rivalsOf({ edits, overwritten }: Pick<Outcome, 'edits' | 'overwritten'>): unknown[] {
  return edits.map(({ value }) => value).filter((value) => !overwritten.includes(value));
}

function valuesBefore({ before }: FieldEdit, edits: readonly FieldEdit[]): unknown[] {
  const earlier = edits.find(({ value }) => value === before);
  return earlier ? [before, ...valuesBefore(earlier, edits)] : [before];
}

function isLonger(one: unknown, other: unknown): boolean {
  return Number(one) > Number(other);
}
