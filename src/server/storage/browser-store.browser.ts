/*
 * Keeps each value as JSON text in `localStorage`, under a prefix that sets it apart from the
 * app's other items. The export has the same name and type as the one in `browser-store.ts`, so
 * importers needn't change.
 */
import { appConfig } from '@/core/configuration/app-config';

import { type KeyValueStore } from './key-value-store';

/** Replaces a phone's secure store in a browser, for development and tests. */
class BrowserStore implements KeyValueStore {
  async loadValue<T>(key: string, defaultValue: T | null = null): Promise<T> {
    const text = localStorage.getItem(this.itemName(key));
    // A stored `null` gives the default just as a missing item does.
    return (text === null ? defaultValue : ((JSON.parse(text) as T | null) ?? defaultValue)) as T;
  }

  async saveValue(key: string, value: unknown): Promise<void> {
    localStorage.setItem(this.itemName(key), JSON.stringify(value));
  }

  async deleteValue(key: string): Promise<void> {
    localStorage.removeItem(this.itemName(key));
  }

  private itemName(key: string): string {
    return `${appConfig.appShortName}_secure_${key}`;
  }
}

export const browserStore: KeyValueStore | undefined = new BrowserStore();
