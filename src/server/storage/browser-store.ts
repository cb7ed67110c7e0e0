import { type KeyValueStore } from './key-value-store';

/** `undefined` in the build for phones, which stores the session encrypted, or not at all. */
export const browserStore: KeyValueStore | undefined = undefined;
