import { deleteDB, openDB } from 'idb';

import { type FakePhone } from '../../../e2e/phone/fake-phone.ts';

type Values = Record<string, unknown>;

/** Everything that the app has stored on a phone, in all places. */
export interface PhoneContents {
  /** By the names of the databases and of their stores. */
  databases: Record<string, { version: number; stores: Record<string, Values> }>;
  preferences: Values;
  secrets: Values;
  files: Values;
  /** Of the web view, or of a browser. */
  localStorage: Values;
}

export async function contentsOf(phone: FakePhone): Promise<PhoneContents> {
  const databases: PhoneContents['databases'] = {};
  for (const { name } of await indexedDB.databases()) {
    const database = await openDB(name!);
    const stores: Record<string, Values> = {};
    for (const store of database.objectStoreNames) {
      const [keys, values] = await Promise.all([database.getAllKeys(store), database.getAll(store)]);
      stores[store] = readable(keys.map((key, index) => [String(key), values[index] as string]));
    }
    databases[name!] = { version: database.version, stores };
    database.close();
  }
  return {
    databases,
    preferences: readable(phone.preferences),
    secrets: readable(phone.secrets),
    files: readable(phone.files),
    localStorage: readable(Object.entries(localStorage)),
  };
}

/**
 * Replaces everything that the phone has stored with `contents`. The first versions of the app stored values instead of
 * texts in the database, and its version may be any.
 */
export async function fill(phone: FakePhone, contents: PhoneContents, isFirst = false): Promise<void> {
  for (const { name } of await indexedDB.databases()) await deleteDB(name!);
  for (const [name, { version, stores }] of Object.entries(contents.databases)) {
    const database = await openDB(name, isFirst ? version + 5 : version, {
      upgrade: (created) => Object.keys(stores).forEach((store) => created.createObjectStore(store)),
    });
    for (const [store, values] of Object.entries(stores)) {
      for (const [key, text] of stored(values))
        await database.put(store, isFirst ? JSON.parse(text) : text, key);
    }
    database.close();
  }
  for (const place of ['preferences', 'secrets', 'files'] as const) {
    phone[place].clear();
    for (const [key, text] of stored(contents[place])) phone[place].set(key, text);
  }
  localStorage.clear();
  for (const [key, text] of stored(contents.localStorage)) localStorage.setItem(key, text);
}

/** The app stores only texts. Most are JSON, which is easier to read parsed. */
function readable(texts: Iterable<[key: string, text: string]>): Values {
  return Object.fromEntries([...texts].map(([key, text]) => [key, parsed(text)]));
}

function parsed(text: string): unknown {
  try {
    const value: unknown = JSON.parse(text);
    return typeof value === 'object' && value ? value : text;
  } catch {
    return text;
  }
}

function stored(values: Values): [key: string, text: string][] {
  return Object.entries(values).map(([key, value]) => [
    key,
    typeof value === 'string' ? value : JSON.stringify(value),
  ]);
}
