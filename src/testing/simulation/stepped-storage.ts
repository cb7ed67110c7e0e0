import { IndexedDbStore } from '@/server/storage/indexed-db-store';
import { type StoredValues } from '@/server/storage/key-value-store';

import { type Run, type Scheduler } from './scheduler';

/** Called with the values that were written, and all stored ones. */
export type StoredNews = (written: ReadonlyMap<string, unknown>, all: ReadonlyMap<string, unknown>) => void;

/** The app's own storage; each operation waits for its turn. */
export class SteppedStorage extends IndexedDbStore {
  protected logName = 'SteppedStorage';

  constructor(
    private readonly database: Map<string, string>,
    private readonly scheduler: Scheduler,
    private readonly run: Run,
    private readonly fits: (value: unknown) => boolean,
    private readonly stores: StoredNews,
    private readonly turnsToStore: () => number,
  ) {
    super();
  }

  override loadValue<T>(key: string, defaultValue: T | null = null): Promise<T> {
    return this.scheduler.turn(this.run, () => super.loadValue(key, defaultValue as T));
  }

  override loadValues<T>(keys: readonly string[]): Promise<(T | null)[]> {
    return this.scheduler.turn(this.run, () => super.loadValues(keys));
  }

  override changeValues<T>(keys: readonly string[], change: (values: StoredValues) => T): Promise<T> {
    const store = async () => {
      const written = new Map<string, unknown>();
      const all = new Map<string, unknown>();
      const result = await super.changeValues(keys, (values) => {
        const changed = change({
          get: (key) => values.get(key),
          mayHave: (key, property) => values.mayHave(key, property),
          set: (key, value) => {
            written.set(key, value);
            values.set(key, value);
          },
          delete: (key) => values.delete(key),
        });
        if (![...written.values()].every(this.fits)) this.rejectUnwritable('The phone is full');
        for (const key of keys) all.set(key, values.get(key));
        return changed;
      });
      this.stores(written, all);
      return result;
    };
    return this.scheduler.turn(this.run, store, this.turnsToStore());
  }

  /** The phone's database is at hand, since no two operations run at the same time. */
  protected override async begin() {
    const store = {
      get: async (key: string) => this.database.get(key),
      put: async (text: string, key: string) => void this.database.set(key, text),
      delete: async (key: string) => void this.database.delete(key),
    };
    // If `change` fails, nothing is written.
    return { store, done: Promise.resolve(), abort: () => undefined } as never;
  }
}
