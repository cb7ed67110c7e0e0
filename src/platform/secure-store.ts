import { phone } from './phone';

/** Texts that the phone keeps encrypted, under a key that never leaves it. */
export interface SecureStore {
  read(key: string): Promise<string | null>;
  save(key: string, text: string): Promise<void>;
  delete(key: string): Promise<void>;
}

/** `undefined` in a browser, and on a phone that has no such store. */
export function openSecureStore(name: string): SecureStore | undefined {
  if (!phone?.Capacitor.isPluginAvailable('SecureStorage')) return undefined;
  const { KeychainAccess, SecureStorage } = phone;
  return {
    read: (key) => SecureStorage.getItem(`${name}:${key}`),
    save: async (key, text) => {
      // Set up from a backup of this one, another iPhone would begin signed in, and send old records once more.
      await SecureStorage.setDefaultKeychainAccess(KeychainAccess.whenUnlockedThisDeviceOnly);
      await SecureStorage.setItem(`${name}:${key}`, text);
    },
    delete: (key) => SecureStorage.removeItem(`${name}:${key}`),
  };
}
