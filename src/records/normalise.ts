import { type Day, dayOf, type HalfDay, halfDayOf, type Moment } from '@/core/dates/time';

import { type AnyRecord } from './feed-object-base';
import { type RecordKind } from './record-kind';

/** Repairs a number, or computes it from the record or from the farm in whose collection it is stored. */
type Repair = (value: unknown, record: AnyRecord, farmId?: number) => unknown;
/**
 * The value for a missing field: `''` for a text, `[]` for a list, an object for a part, a function for a number. "if
 * any" is a text that may be missing. A list may name what its entries have.
 */
type Fallback =
  '' | 'if any' | readonly [entry?: Fallbacks] | Repair | { readonly [field: string]: Fallback };
export type Fallbacks<T = Record<string, unknown>> = { readonly [Field in keyof T]?: Fallback };

/** The names of all lists, parts, days and half-days. */
type Promised<T> = {
  [Field in keyof T]-?: NonNullable<T[Field]> extends Day | HalfDay
    ? Field
    : T[Field] extends number
      ? never
      : T[Field] extends object
        ? Field
        : never;
}[keyof T];
/** With a fallback for each of these. */
export type PromisedFallbacks<T> = Fallbacks<T> & Readonly<Record<Exclude<Promised<T>, 'farm'>, Fallback>>;

/** Optional texts. They only become texts if they are something else, such as a number. */
export const texts = <Name extends string>(...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, 'if any'])) as Record<Name, 'if any'>;

/** What doesn't say so wasn't removed. */
export const unlessRemoved: Repair = (value) => value !== false;
/** Where `migrate` takes it from another field. */
export const asItIs: Repair = (value) => value;

export const ownFarmId: Repair = (value, _, farmId) => (typeof value === 'number' ? value : farmId);
export const ownFarm = { idFarmLogical: ownFarmId };

/** A number may come as a text, to which rules would append what they add. What can't be read stays: it counts as too long. */
export const number: Repair = (value) => numberIn(value) ?? value;
function numberIn(value: unknown): number | undefined {
  const read = typeof value === 'string' && value ? Number(value) : value;
  return typeof read === 'number' && !Number.isNaN(read) ? read : undefined;
}

/**
 * Other apps may store the hour, too. Rules compare dates, and would take a later hour for a later day. What is no date is as
 * good as null.
 */
const startOf =
  (start: (time: Moment) => Moment): Repair =>
  (value) => {
    const time = numberIn(value);
    return time === undefined ? value && null : start(time);
  };
export const day = startOf(dayOf);
export const halfDay = startOf(halfDayOf);
/** For a missing start, or 0: rather too late than too early, as milk and stock are withheld from then on. */
export const savedHalfDay: Repair = (value, { lastUpdatedDate }) =>
  halfDayOf(numberIn(value) || (lastUpdatedDate ?? NaN));

/**
 * Fills in missing lists, texts and parts, and removes nulls from lists. The server and earlier versions of the app
 * leave them out or set them to null; other code can rely on them.
 */
export function normalise(record: AnyRecord, { fallbacks }: RecordKind, farmId?: number): void {
  fill(record, typeof fallbacks === 'function' ? fallbacks(record) : fallbacks, record, farmId);
}

/** Only writes what was missing: a list has thousands of records, and nearly all are complete. */
function fill(part: object, fallbacks: Fallbacks, record: AnyRecord, farmId?: number) {
  const fields = part as Record<string, unknown>;
  for (const field in fallbacks) {
    const value = filled(fields[field], fallbacks[field]!, record, farmId);
    if (value !== fields[field]) fields[field] = value;
  }
}

function filled(value: unknown, fallback: Fallback, record: AnyRecord, farmId?: number): unknown {
  if (fallback === '') return typeof value === 'string' ? value : String(value ?? '');
  if (fallback === 'if any') return (value ?? '') === '' || typeof value === 'string' ? value : String(value);
  if (typeof fallback === 'function') return fallback(value, record, farmId);
  if (Array.isArray(fallback)) {
    if (!Array.isArray(value)) return [];
    const [ofEntry] = fallback as readonly Fallbacks[];
    const isEntry = (entry: unknown) => entry !== null && (!ofEntry || typeof entry === 'object');
    const entries = value.every(isEntry) ? value : value.filter(isEntry);
    if (ofEntry) for (const entry of entries) fill(entry as object, ofEntry, record, farmId);
    return entries;
  }
  const part = typeof value === 'object' && value ? value : {};
  fill(part, fallback as Fallbacks, record, farmId);
  return part;
}
