import { type AnyRecord } from '../feed-object-base';

/** An index for each list: rows and totals search the same list thousands of times. A loaded list never changes. */
const indexes = new WeakMap<readonly AnyRecord[], Map<string, AnyRecord | undefined>>();

/** The paddock or product with this `externalGUID`. */
export function findNamed<T extends AnyRecord>(
  externalGUID: string | null | undefined,
  list: readonly T[],
): T | undefined {
  if (!externalGUID || !list.length) return undefined;
  let index = indexes.get(list);
  if (!index) {
    index = new Map(list.map((one) => [one.externalGUID!, one]));
    indexes.set(list, index);
  }
  if (!index.has(externalGUID)) {
    console.warn(`A record names ${externalGUID}, which is not on this phone`);
    // Don't warn again.
    index.set(externalGUID, undefined);
  }
  return index.get(externalGUID) as T | undefined;
}
