/** Records that were imported from another system can be read in this app, but only be changed there. */
export interface Imported {
  externalProvider?: string | null;
}

/** The key of this system on the server. */
export const mindaLive = 'MINDA Live';

const names = new Map([[mindaLive, 'MINDA LIVE']]);

export function isImported({ externalProvider }: Imported): boolean {
  return !!externalProvider;
}

/** The name as the system writes it; `undefined` if the app doesn't know the system. */
export function providerName({ externalProvider }: Imported): string | undefined {
  return names.get(externalProvider ?? '');
}
