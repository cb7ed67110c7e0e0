/*
 * Runs the file storage against a fake phone, whose files the tests can look at, replace or refuse
 * to write. Each test starts without files and with all operations accepted.
 */
import { TestBed } from '@angular/core/testing';

import { startOnPhone } from '@/testing/start-on-phone';

import { type FakePhone } from '../../../e2e/phone/fake-phone.ts';
import { FileStorageService } from './file-storage.service';

const file = 'fileStorage.json';

/** The service as the next start of the app finds it. */
function start(): FileStorageService {
  // Without the reset, `inject` would return the same instance, and its values could come from
  // memory instead of the file.
  TestBed.resetTestingModule();
  return TestBed.inject(FileStorageService);
}

describe('FileStorageService on a phone', () => {
  let phone: FakePhone;
  beforeAll(async () => (phone = await startOnPhone()));
  beforeEach(() => {
    phone.files.clear();
    phone.accept();
  });

  it('starts with an empty file and keeps all that is saved at once', async () => {
    const store = start();
    expect(await store.loadValue('limit', 7)).toBe(7);
    expect([...phone.files]).toEqual([[file, '{}']]);
    // Each save rewrites the whole file. If they didn't wait for each other, the last one would
    // drop the others' values.
    await Promise.all([
      store.saveValue('limit', 5),
      store.saveValue('farms', [1, 2]),
      store.saveValue('old', 1),
    ]);
    await store.deleteValue('old');
    expect([...phone.files]).toEqual([[file, '{"limit":5,"farms":[1,2]}']]);
    expect(await start().loadValue('farms')).toEqual([1, 2]);
  });

  it('reads the file again when asked to', async () => {
    const store = start();
    await store.saveValue('limit', 5);
    phone.files.set(file, '{"limit":6}');
    // The file was changed behind the service's back: the first read still answers 5 from memory,
    // the second reads the file and gets 6.
    expect([await store.loadValue('limit', 0), await store.loadValue('limit', 0, true)]).toEqual([5, 6]);
  });

  it.each(['not JSON', '[1]', ''])('puts the unreadable file "%s" aside', async (text) => {
    phone.files.set(file, text);
    await start().saveValue('limit', 5);
    // The old file is listed first, because it is renamed before the new one is written.
    const [[aside, kept], current] = [...phone.files];
    expect([aside.startsWith(`${file}.unreadable-`), kept]).toEqual([true, text]);
    expect(current).toEqual([file, '{"limit":5}']);
  });

  it('finds what was saved when the phone stopped before the new file had its name', async () => {
    phone.files.set(`${file}.new`, '{"limit":5}');
    expect(await start().loadValue('limit')).toBe(5);
  });

  it.each(['writeFile', 'rename'])(
    'fails when %s fails, and holds what the file holds',
    async (operation) => {
      const store = start();
      await store.saveValue('limit', 5);
      // A refused `rename` leaves a finished new file with 6 behind, but the next start must
      // prefer the file with the proper name, which still holds 5.
      phone.refuse('Filesystem', operation);
      await expect(store.saveValue('limit', 6)).rejects.toThrow();
      phone.accept();
      expect(await store.loadValue('limit')).toBe(5);
      expect(await start().loadValue('limit')).toBe(5);
    },
  );
});
