/** The three operations that every store offers. Reading a key that holds nothing gives the default. */
export interface KeyValueStore {
  loadValue<T>(key: string): Promise<T | null>;
  loadValue<T>(key: string, defaultValue: T): Promise<T>;
  saveValue(key: string, value: unknown): Promise<void>;
  deleteValue(key: string): Promise<void>;
}

/**
 * The values of the keys that a change asked for, as they are at that moment. They may be changed in place, and
 * are written when they are set.
 */
export interface StoredValues {
  get<T>(key: string): T | null;
  /** Whether a value may have this property somewhere, told in a fraction of the time that it takes to read it. */
  mayHave(key: string, property: string): boolean;
  set(key: string, value: unknown): void;
  delete(key: string): void;
}

/**
 * A store whose keys can change together or not at all. `change` runs synchronously on values that were read
 * inside the same transaction, so it can never write back something that another change has replaced; changes
 * that share a key run one after the other. When `change` throws, nothing is written.
 */
export interface AtomicStore extends KeyValueStore {
  changeValues<T>(keys: readonly string[], change: (values: StoredValues) => T): Promise<T>;
}
