import { type KeyValueStore } from './key-value-store';

/** The build for phones has no such store: it keeps the session encrypted, or not at all. */
export const browserStore: KeyValueStore | undefined = undefined;
