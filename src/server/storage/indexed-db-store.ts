import { type AtomicStore, type StoredValues } from './key-value-store';

/** A named store of the web view's database. Every value is kept as one JSON text, which reads fastest. */
export abstract class IndexedDbStore implements AtomicStore {
  loadValue<T>(_key: string, _defaultValue?: T): Promise<T> {
    throw new Error('not built yet');
  }

  saveValue(_key: string, _value: unknown): Promise<void> {
    throw new Error('not built yet');
  }

  deleteValue(_key: string): Promise<void> {
    throw new Error('not built yet');
  }

  changeValues<T>(_keys: readonly string[], _change: (values: StoredValues) => T): Promise<T> {
    throw new Error('not built yet');
  }
}
