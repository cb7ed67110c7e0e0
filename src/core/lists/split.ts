/** The items for which a test holds, and the others. */
export function split<T>(items: readonly T[], test: (item: T) => boolean): [holds: T[], others: T[]] {
  const holds: T[] = [];
  const others: T[] = [];
  for (const item of items) (test(item) ? holds : others).push(item);
  return [holds, others];
}
