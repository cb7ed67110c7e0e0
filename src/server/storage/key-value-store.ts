/** The operations of every store. `loadValue` returns the default if there is no value. */
export interface KeyValueStore {
  loadValue<T>(key: string): Promise<T | null>;
  loadValue<T>(key: string, defaultValue: T): Promise<T>;
  saveValue(key: string, value: unknown): Promise<void>;
  deleteValue(key: string): Promise<void>;
}

/**
 * The current values of the keys that a change has named. They may be changed in place, but are written only when they
 * are `set`.
 */
export interface StoredValues {
  get<T>(key: string): T | null;
  /** Whether a value may contain this property. Much faster than `get`, which parses the value. */
  mayHave(key: string, property: string): boolean;
  set(key: string, value: unknown): void;
  delete(key: string): void;
}

/**
 * A store in which several values can be changed in one transaction. `change` runs synchronously on values that were read in
 * it, so it can't write back outdated ones. If `change` throws, nothing is written.
 */
export interface AtomicStore extends KeyValueStore {
  changeValues<T>(keys: readonly string[], change: (values: StoredValues) => T): Promise<T>;
}
