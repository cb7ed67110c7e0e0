import { phone } from './phone';

// The phone's own small store of texts. It is kept when the phone clears a web view's databases for space.
// A browser has no such store: there, nothing is stored.

export async function readPreference(key: string): Promise<string | null> {
  return phone ? (await phone.Preferences.get({ key })).value : null;
}

export async function savePreference(key: string, value: string): Promise<void> {
  await phone?.Preferences.set({ key, value });
}
