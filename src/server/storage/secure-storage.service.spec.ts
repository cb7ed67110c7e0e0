import { TestBed } from '@angular/core/testing';

import { PlatformService } from '@/platform/platform.service';

import { SecureStorageService } from './secure-storage.service';

describe('SecureStorageService', () => {
  beforeEach(() => localStorage.clear());

  it('keeps values in the browser under a name of its own', async () => {
    const storage = TestBed.inject(SecureStorageService);
    expect(await storage.loadValue('userSession')).toBeNull();

    await storage.saveValue('userSession', { token: 'T' });
    expect(localStorage.getItem('TORV_secure_userSession')).toBe('{"token":"T"}');
    expect(await storage.loadValue('userSession')).toEqual({ token: 'T' });

    await storage.deleteValue('userSession');
    expect(await storage.loadValue('userSession', 'none')).toBe('none');
  });

  it('never keeps a session in the open on a phone that has no secure store', async () => {
    const phone = { isBrowser: () => false, isAndroid: () => true };
    TestBed.configureTestingModule({ providers: [{ provide: PlatformService, useValue: phone }] });
    const storage = TestBed.inject(SecureStorageService);

    await expect(storage.saveValue('userSession', 'S')).rejects.toThrow('plugin not installed');
    await expect(storage.saveValue('userSession', 'S')).rejects.toThrow('store has not been created.');
    expect(localStorage.length).toBe(0);
  });
});
