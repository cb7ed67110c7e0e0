/** What of a list can be offered to somebody: a server may send entries without a name, or none. */
export function named<T extends { readonly name: string }>(entries: readonly T[] | null | undefined): T[] {
  return Array.isArray(entries) ? entries.filter((entry: T | null) => entry?.name) : [];
}
