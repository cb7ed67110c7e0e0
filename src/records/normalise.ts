import { halfDayOf } from '@/core/dates/time';

import { type AnyRecord } from './feed-object-base';
import { type RecordKind } from './record-kind';

/** Computes a missing number from the record, or from the farm in whose collection it is stored. */
type Computed = (record: AnyRecord, farmId?: number) => number | undefined;
/**
 * The value for a missing field: `''` for a text, `[]` for a list, an object for a part, a function for a number. "if
 * any" is a text that may be missing.
 */
type Fallback = '' | 'if any' | readonly [] | Computed | { readonly [field: string]: Fallback };
export type Fallbacks<T = Record<string, unknown>> = { readonly [Field in keyof T]?: Fallback };

/** The names of all lists and parts. */
type Promised<T> = {
  [Field in keyof T]-?: T[Field] extends number ? never : T[Field] extends object ? Field : never;
}[keyof T];
/** With a fallback for each list and part. */
export type PromisedFallbacks<T> = Fallbacks<T> & Readonly<Record<Exclude<Promised<T>, 'farm'>, Fallback>>;

/** Optional texts. They only become texts if they are something else, such as a number. */
export const texts = <Name extends string>(...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, 'if any'])) as Record<Name, 'if any'>;

export const ownFarm = { idFarmLogical: (_: AnyRecord, farmId?: number) => farmId };

/** For a missing start: rather too late than too early, as milk and stock are withheld from then on. */
export const savedHalfDay: Computed = ({ lastUpdatedDate }) => halfDayOf(lastUpdatedDate ?? NaN);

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
  if (typeof fallback === 'function') return typeof value === 'number' ? value : fallback(record, farmId);
  if (Array.isArray(fallback)) {
    if (!Array.isArray(value)) return [];
    return value.includes(null) ? value.filter((item) => item !== null) : value;
  }
  const part = typeof value === 'object' && value ? value : {};
  fill(part, fallback as Fallbacks, record, farmId);
  return part;
}
