import { halfDayOf } from '@/core/dates/time';

import { type AnyRecord } from './feed-object-base';
import { type RecordKind } from './record-kind';

/** A number that can be told from the rest of the record, or from the farm that it lies with. */
type Told = (record: AnyRecord, farmId?: number) => number | undefined;
/** What stands for a text, a list, a part or a number that is missing. Of some texts only the type is put right. */
type Fallback = '' | 'if any' | readonly [] | Told | { readonly [field: string]: Fallback };
export type Fallbacks<T = Record<string, unknown>> = { readonly [Field in keyof T]?: Fallback };

/** The lists and parts that a shape promises. */
type Promised<T> = {
  [Field in keyof T]-?: T[Field] extends number ? never : T[Field] extends object ? Field : never;
}[keyof T];
/** None of those can be forgotten. */
export type PromisedFallbacks<T> = Fallbacks<T> & Readonly<Record<Exclude<Promised<T>, 'farm'>, Fallback>>;

/** Texts that may well be missing. */
export const texts = <Name extends string>(...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, 'if any'])) as Record<Name, 'if any'>;

export const ownFarm = { idFarmLogical: (_: AnyRecord, farmId?: number) => farmId };

/** Too late rather than too early: milk is withheld, and stock kept off, from here on. */
export const savedHalfDay: Told = ({ lastUpdatedDate }) => halfDayOf(lastUpdatedDate ?? NaN);

/**
 * Fills in what a record lacks; nulls in its lists go. The server and earlier versions of the app leave out lists, texts
 * and parts, or make them null; they are filled in here, so that no rule and no screen has to ask.
 */
export function normalise(record: AnyRecord, { fallbacks }: RecordKind, farmId?: number): void {
  fill(record, typeof fallbacks === 'function' ? fallbacks(record) : fallbacks, record, farmId);
}

/** A list has thousands of records, and nearly all are whole: only what was missing is written. */
function fill(part: object, fallbacks: Fallbacks, record: AnyRecord, farmId?: number) {
  const fields = part as Record<string, unknown>;
  for (const field in fallbacks) {
    const value = whole(fields[field], fallbacks[field]!, record, farmId);
    if (value !== fields[field]) fields[field] = value;
  }
}

function whole(value: unknown, blank: Fallback, record: AnyRecord, farmId?: number): unknown {
  if (blank === '') return typeof value === 'string' ? value : String(value ?? '');
  if (blank === 'if any') return (value ?? '') === '' || typeof value === 'string' ? value : String(value);
  if (typeof blank === 'function') return typeof value === 'number' ? value : blank(record, farmId);
  if (Array.isArray(blank)) {
    if (!Array.isArray(value)) return [];
    return value.includes(null) ? value.filter((item) => item !== null) : value;
  }
  const part = typeof value === 'object' && value ? value : {};
  fill(part, blank as Fallbacks, record, farmId);
  return part;
}
