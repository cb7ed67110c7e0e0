import { type IDBPDatabase, openDB } from 'idb';

import { afterPaint } from '@/core/async/after-paint';
import { appConfig } from '@/core/configuration/app-config';
import { AppError } from '@/core/errors/app-error';

import { type AtomicStore, type StoredValues } from './key-value-store';

const { messages } = appConfig;
const storeNames = ['SessionData', 'LocalSettings'];
/** Writes reach the disk before they complete: a saved record is kept even if the battery dies just after. */
const onDisk = { durability: 'strict' } as const;
/** In letters: to parse this takes a cheap phone longer than a frame. A large farm records it in half a year. */
const longText = 1e6;

/**
 * A store in the web view's database. Each value is stored as one JSON text, which is the fastest to read. Earlier versions
 * of the app may have stored the values themselves.
 */
export abstract class IndexedDbStore implements AtomicStore {
  /** Prefix of this store's log lines. */
  protected abstract logName: string;
  /** Whether the last write has succeeded. A full phone can still be read. */
  canWrite = true;
  private readonly remembered = new Map<string, unknown>();
  private storeName = '';
  private databaseName?: string;
  private connection?: Promise<IDBPDatabase>;

  loadValue<T>(key: string): Promise<T | null>;
  loadValue<T>(key: string, defaultValue: T): Promise<T>;
  async loadValue<T>(key: string, defaultValue: T | null = null): Promise<T | null> {
    this.log('loadValue', key);
    if (this.remembered.has(key)) return (this.remembered.get(key) as T) ?? defaultValue;
    const { store } = await this.begin('readonly');
    return (await parseInTime<T>(await store.get(key))) ?? defaultValue;
  }

  /** Reads several values in one transaction. */
  async loadValues<T>(keys: readonly string[]): Promise<(T | null)[]> {
    for (const key of keys) this.log('loadValue', key);
    // The database reads while the page that was tapped is drawn.
    const shown = afterPaint();
    const { store } = await this.begin('readonly');
    return Promise.all(keys.map(async (key) => parseInTime<T>(await store.get(key), shown)));
  }

  /** Writes even an unchanged value, so that the app notices early if the phone is full. */
  async saveValue(key: string, value: unknown): Promise<void> {
    await this.changeValues([], (values) => values.set(key, value ?? null));
  }

  /** For the user's choices: on a full phone, the value is kept in memory until the app is closed. */
  async rememberValue(key: string, value: unknown): Promise<void> {
    this.remembered.set(key, value);
    try {
      await this.saveValue(key, value);
      if (this.remembered.get(key) === value) this.remembered.delete(key);
    } catch (failure) {
      if (!(failure instanceof AppError)) throw failure;
    }
  }

  async deleteValue(key: string): Promise<void> {
    this.log('deleteValue', key);
    await this.changeValues([key], (values) => values.delete(key));
  }

  async changeValues<T>(keys: readonly string[], change: (values: StoredValues) => T): Promise<T> {
    // The database runs transactions that write one after the other, so nothing changes between read and write.
    const transaction = await this.begin('readwrite');
    const { store, done } = transaction;
    done.catch(() => undefined);
    let result: T;
    let hasChanges = false;
    try {
      const values = new ChangingValues(
        await Promise.all(keys.map(async (key) => [key, await store.get(key)])),
      );
      result = change(values);
      for (const [key, text] of values.changes()) {
        hasChanges = true;
        const request = text === undefined ? store.delete(key) : store.put(text, key);
        request.catch(() => undefined);
      }
    } catch (error) {
      transaction.abort();
      throw error;
    }
    await done.catch((failure: unknown) => this.rejectUnwritable(failure));
    this.canWrite ||= hasChanges;
    return result;
  }

  protected async open(databaseName: string, storeName: string): Promise<void> {
    this.databaseName = databaseName;
    this.storeName = storeName;
    await this.connect();
    console.log(`${this.logName}. storage driver: IndexedDB`);
  }

  /** Values are private, and not logged. */
  protected log(operation: string, key: string) {
    console.log(`${this.logName}.${operation} key: ${key} value: [hidden]`);
  }

  protected async begin<Mode extends 'readonly' | 'readwrite'>(mode: Mode) {
    const database = await (this.connection ?? this.connect());
    try {
      return database.transaction(this.storeName, mode, onDisk);
    } catch (error) {
      // The phone may have closed the database: open it again.
      if (!(error instanceof DOMException && error.name === 'InvalidStateError')) throw error;
      return (await this.connect()).transaction(this.storeName, mode, onDisk);
    }
  }

  protected rejectUnwritable(failure: unknown): never {
    console.error(`${this.logName} can't be written:`, failure);
    this.canWrite = false;
    const [userVisibleTitle, userVisibleMessage] = [messages.phoneFullTitle, messages.phoneFull];
    throw Object.assign(new AppError(), { userVisibleTitle, userVisibleMessage });
  }

  private connect(): Promise<IDBPDatabase> {
    if (!this.databaseName) throw new Error('The store has not been opened.');
    const forget = () => (this.connection = undefined);
    this.connection = openWithStores(this.databaseName, forget);
    this.connection.catch(forget);
    return this.connection;
  }
}

/** Opens the database at its current version, or at the next one if a store has to be created. */
async function openWithStores(name: string, terminated: () => void, version?: number): Promise<IDBPDatabase> {
  const missingIn = ({ objectStoreNames }: IDBPDatabase) =>
    storeNames.filter((store) => !objectStoreNames.contains(store));
  const database = await openDB(name, version, {
    upgrade: (opened) => missingIn(opened).forEach((store) => opened.createObjectStore(store)),
    blocking: (_current, _wanted, { target }) => (target as IDBDatabase).close(),
    terminated,
  });
  if (!missingIn(database).length) return database;
  database.close();
  return openWithStores(name, terminated, database.version + 1);
}

/** JSON text, or a value of any type from an earlier version of the app. */
type Stored = unknown;

/** Parses a value when it is first read, and writes only values that have changed. */
class ChangingValues implements StoredValues {
  private readonly stored: ReadonlyMap<string, Stored>;
  private readonly values = new Map<string, unknown>();
  private readonly changed = new Set<string>();

  constructor(stored: [key: string, value: Stored][]) {
    this.stored = new Map(stored);
  }

  get<T>(key: string): T | null {
    if (!this.stored.has(key)) throw new Error(`${key} is not part of this change.`);
    if (!this.values.has(key)) this.values.set(key, parse(this.stored.get(key)));
    return this.values.get(key) as T | null;
  }

  mayHave(key: string, property: string): boolean {
    if (this.changed.has(key)) return true;
    const stored = this.stored.get(key);
    return typeof stored === 'string'
      ? stored.includes(`${JSON.stringify(property)}:`)
      : stored !== undefined;
  }

  set(key: string, value: unknown) {
    this.values.set(key, value);
    this.changed.add(key);
  }

  delete(key: string) {
    this.set(key, undefined);
  }

  *changes(): Generator<[key: string, text: string | undefined]> {
    for (const key of this.changed) {
      const text = JSON.stringify(this.values.get(key)) as string | undefined;
      if (text !== this.stored.get(key)) yield [key, text];
    }
  }
}

/** Parses a long text only after the page that was tapped is drawn. */
async function parseInTime<T>(stored: Stored, shown?: Promise<void>): Promise<T | null> {
  if (typeof stored === 'string' && stored.length > longText) await (shown ?? afterPaint());
  return parse(stored);
}

function parse<T>(stored: Stored): T | null {
  if (typeof stored !== 'string') return (stored ?? null) as T | null;
  try {
    return JSON.parse(stored) as T;
  } catch {
    return stored as T;
  }
}
