/** Records that were imported from another system can be read here, and changed only there. */
export interface Imported {
  externalProvider?: string | null;
}

/** Its key on the server. */
export const mindaLive = 'MINDA Live';

const names = new Map([[mindaLive, 'MINDA LIVE']]);

export function isImported({ externalProvider }: Imported): boolean {
  return !!externalProvider;
}

/** As the system writes itself; nothing for one that the app doesn't know. */
export function providerName({ externalProvider }: Imported): string | undefined {
  return names.get(externalProvider ?? '');
}
