/*
 * Exercises the store through the session storage and, where a second store matters, through the
 * local settings, which have to be opened with `initialize` first. The database is deleted before
 * each test. Some tests go behind the services: they open the database themselves to build an
 * earlier layout or to see the stored text, or replace `put` to imitate a full phone.
 */
import { deleteDB, openDB } from 'idb';

import { LocalSettingsService } from './local-settings.service';
import { SessionStorageService } from './session-storage.service';

describe('IndexedDbStore', () => {
  let storage: SessionStorageService;

  beforeEach(async () => {
    // The store of the test before may still be connected. It closes itself in its `blocking`
    // callback; otherwise the deletion would have to wait for it.
    await deleteDB('TORV');
    // A new instance has no remembered values, and its `canWrite` is `true` again.
    storage = new SessionStorageService();
  });

  it('gives back what was stored, and the default where nothing is', async () => {
    await storage.saveValue('farm', { id: 7, names: ['Home'] });
    await storage.saveValue('nothing', null);

    expect(await storage.loadValue('farm')).toEqual({ id: 7, names: ['Home'] });
    expect(await storage.loadValue('nothing')).toBeNull();
    expect(await storage.loadValue('hasLoggedIn', false)).toBe(false);

    await storage.deleteValue('farm');
    expect(await storage.loadValue('farm')).toBeNull();
  });

  it('loses no change of many that are made at once', async () => {
    // Reads the number and writes the next one. If two of the 50 changes read the same number, one
    // step would be lost and the count would end below 50.
    const add = () =>
      storage.changeValues(['count'], (values) =>
        values.set('count', (values.get<number>('count') ?? 0) + 1),
      );
    await Promise.all(Array.from({ length: 50 }, add));

    expect(await storage.loadValue('count')).toBe(50);
  });

  it('changes several values together or not at all', async () => {
    await storage.saveValue('records', ['old']);
    const change = storage.changeValues(['records', 'queue'], (values) => {
      values.set('records', ['new']);
      // Within a change, `get` already returns the new value, though nothing has been written yet.
      expect(values.get('records')).toEqual(['new']);
      values.set('queue', ['new']);
      // Thrown after both values were set: the writes only start once the callback has returned,
      // and the transaction is aborted.
      throw new Error('in between');
    });

    await expect(change).rejects.toThrow('in between');
    expect(await storage.loadValue('records')).toEqual(['old']);
    expect(await storage.loadValue('queue')).toBeNull();
  });

  it('lets a page that was asked for come into sight before it goes through years of records', async () => {
    await storage.saveValue('farm', 7);
    // Twice the length above which the store waits for the page before it parses.
    await storage.saveValue('years', 'x'.repeat(2e6));
    const page = document.createElement('div');
    // The long read is held back while this page is in the document, and goes on once it is
    // removed. The short one, though asked for later, doesn't wait.
    page.className = 'ion-page-invisible';
    document.body.append(page);
    const read = vi.fn();
    const reading = storage.loadValue('years').then(read);

    expect(await storage.loadValue('farm')).toBe(7);
    expect(read).not.toHaveBeenCalled();
    page.remove();
    await reading;
    expect(read).toHaveBeenCalledWith('x'.repeat(2e6));
  });

  it('goes on when the phone has closed or cleared the database', async () => {
    await storage.saveValue('farm', 7);
    // This closes the store's connection as well. The next read has to open a new database, which
    // is empty.
    await deleteDB('TORV');

    expect(await storage.loadValue('farm')).toBeNull();
    await storage.saveValue('farm', 8);
    expect(await storage.loadValue('farm')).toBe(8);
  });

  it('can be read on a full phone, and says that nothing new is kept', async () => {
    await storage.saveValue('farm', 7);
    // Kept because the replacement still needs the real `put`.
    const { put } = IDBObjectStore.prototype;
    // Here the request itself succeeds and the transaction is aborted afterwards. A store that
    // only waited for the request would report success, so it has to wait for the end of the
    // transaction. The abort also undoes 'half', which is why 7 is read below.
    const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (
      this: IDBObjectStore,
    ) {
      const request = put.call(this, 'half', 'farm');
      request.addEventListener('success', () => this.transaction.abort());
      return request;
    });
    await expect(storage.saveValue('farm', 8)).rejects.toMatchObject({
      userVisibleMessage: expect.stringContaining('make some room'),
    });
    expect(storage.canWrite).toBe(false);
    expect(await storage.loadValue('farm')).toBe(7);

    // The user's choices are kept in memory until the app is closed.
    await storage.rememberValue('tab', 2);
    expect(await storage.loadValue('tab')).toBe(2);
    // Another instance doesn't share the memory, and the value hasn't reached the database.
    expect(await new SessionStorageService().loadValue('tab')).toBeNull();

    full.mockRestore();
    // A change without any write doesn't show that there is room again, so `canWrite` stays
    // `false` until the next real write.
    await storage.changeValues(['farm'], () => undefined);
    expect(storage.canWrite).toBe(false);
    await storage.saveValue('farm', 8);
    expect(storage.canWrite).toBe(true);
  });

  describe('on a database of an earlier version', () => {
    // Stores the values as they are, not as JSON text. The connection must be closed, or it would
    // hold up the service when that needs a higher version.
    const create = async (version: number, stores: string[], values: Record<string, unknown> = {}) => {
      await deleteDB('TORV');
      const database = await openDB('TORV', version, {
        upgrade: (created) => stores.forEach((store) => created.createObjectStore(store)),
      });
      for (const key in values) await database.put('SessionData', values[key], key);
      database.close();
    };
    // Without a version, `openDB` takes the database as it is and upgrades nothing, so this shows
    // what the services have left.
    const look = async () => {
      const database = await openDB('TORV');
      const found = { version: database.version, stores: [...database.objectStoreNames] };
      database.close();
      return found;
    };

    it('reads values of every form, and writes texts', async () => {
      // None of these values is JSON text. The objects, numbers and booleans come back unchanged,
      // `null` gives the default, and the text at the end can't be parsed and is returned as it
      // is.
      await create(1, ['SessionData', 'LocalSettings'], {
        farm: { farmId: 7, paddocks: { A: { name: 'Home' } } },
        farms: [1, 2],
        number: 7,
        accepted: true,
        nothing: null,
        notificationRegistrationId: 'fGh7:APA91b',
      });
      const load = (key: string) => storage.loadValue(key, 'default');
      expect(await Promise.all(['farms', 'number', 'accepted', 'nothing'].map(load))).toEqual([
        [1, 2],
        7,
        true,
        'default',
      ]);
      expect(await storage.loadValues(['notificationRegistrationId'])).toEqual(['fGh7:APA91b']);

      await storage.changeValues(['farm', 'number'], (values) => {
        // `farm` is still an object here, not a text that could be searched, so the answer is
        // `true` without a look inside.
        expect(values.mayHave('farm', 'A')).toBe(true);
        const farm = values.get<{ paddocks: object }>('farm')!;
        values.set('farm', { ...farm, paddocks: { ...farm.paddocks, B: {} } });
        // The value is the same, but its stored form isn't: the number 7 differs from the text
        // "7", so it is written again as text.
        values.set('number', values.get('number'));
      });
      const database = await openDB('TORV');
      expect(await database.get('SessionData', 'farm')).toBe(
        '{"farmId":7,"paddocks":{"A":{"name":"Home"},"B":{}}}',
      );
      expect(await database.get('SessionData', 'number')).toBe('7');
      database.close();
    });

    // The version rises by one only if a store is missing. Version 7 has both and stays; version 2
    // lacks one and becomes 3; version 1 lacks both, which a single step to 2 creates.
    it.each([
      { has: ['SessionData', 'LocalSettings'], version: 7, then: 7 },
      { has: ['SessionData', 'Older'], version: 2, then: 3 },
      { has: ['Something'], version: 1, then: 2 },
    ])('opens version $version with $has', async ({ has, version, then }) => {
      await create(version, has);
      const settings = new LocalSettingsService();
      // Both services open the database at the same time and may both find stores missing. Either
      // one creates all that are missing, so the other needs no further version.
      await Promise.all([storage.saveValue('farm', 7), settings.initialize('TORV', 'LocalSettings')]);
      await settings.saveValue('farm', 8);
      expect([await storage.loadValue('farm'), await settings.loadValue('farm')]).toEqual([7, 8]);
      // `objectStoreNames` is sorted and has no duplicates, so the expected list must be the same.
      const stores = [...new Set([...has, 'SessionData', 'LocalSettings'])].sort();
      expect(await look()).toEqual({ version: then, stores });
    });
  });

  it('keeps local settings apart', async () => {
    const settings = new LocalSettingsService();
    // Without a database name, the store refuses to connect instead of opening some default.
    await expect(settings.loadValue('farm')).rejects.toThrow('not been opened');
    await settings.initialize('TORV', 'LocalSettings');
    // The same key is used in both stores of one database, so a mix-up would show in the reads
    // below.
    await settings.saveValue('farm', 9);

    expect(await storage.loadValue('farm')).toBeNull();
    expect(await settings.loadValue('farm')).toBe(9);
  });
});
