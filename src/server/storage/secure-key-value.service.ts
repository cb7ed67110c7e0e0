import { Injectable } from '@angular/core';

import { openSecureStore, type SecureStore } from '@/platform/secure-store';

import { type KeyValueStore } from './key-value-store';

/** Values in the phone's own encrypted store. */
@Injectable({ providedIn: 'root' })
export class SecureKeyValueService implements KeyValueStore {
  private store?: SecureStore;

  async create(namespace: string): Promise<void> {
    this.store = openSecureStore(namespace);
    if (!this.store) throw new Error('SecureKeyValueService SecureKeyValue plugin not installed.');
  }

  loadValue<T>(key: string): Promise<T | null>;
  loadValue<T>(key: string, defaultValue: T): Promise<T>;
  async loadValue<T>(key: string, defaultValue: T | null = null): Promise<T | null> {
    const text = await this.created('loadValue').read(key);
    return text ? ((JSON.parse(text) as T | null) ?? defaultValue) : defaultValue;
  }

  async saveValue(key: string, value: unknown): Promise<void> {
    await this.created('saveValue').save(key, JSON.stringify(value));
  }

  async deleteValue(key: string): Promise<void> {
    await this.created('deleteValue').delete(key);
  }

  private created(operation: string): SecureStore {
    if (this.store) return this.store;
    throw new Error(`SecureKeyValueService.${operation}() store has not been created.`);
  }
}
