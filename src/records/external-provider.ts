/** Records that were imported from another system can be read here, and changed only there. */
export interface Imported {
  externalProvider?: string | null;
}

export function isImported({ externalProvider }: Imported): boolean {
  return !!externalProvider;
}
