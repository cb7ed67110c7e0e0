export type SortKey = number | string;

/**
 * Sorts the items by their keys, of which the first that differs decides: numbers by size, texts by their character
 * codes. `keysOf` is called once for each item.
 */
export function sortedBy<T>(items: readonly T[], keysOf: (item: T) => readonly SortKey[]): T[] {
  return items
    .map((item) => ({ item, keys: keysOf(item) }))
    .sort((one, other) => compareKeys(one.keys, other.keys))
    .map(({ item }) => item);
}

function compareKeys(one: readonly SortKey[], other: readonly SortKey[]): number {
  const differing = one.findIndex((key, index) => key !== other[index]);
  if (differing < 0) return 0;
  return one[differing] < other[differing] ? -1 : 1;
}
