/** The entries that have a text as their name. The server may send others, or no list at all. */
export function named<T extends { readonly name: string }>(entries: readonly T[] | null | undefined): T[] {
  return Array.isArray(entries)
    ? entries.filter((entry: T | null) => entry?.name && typeof entry.name === 'string')
    : [];
}
