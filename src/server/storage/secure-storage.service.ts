import { Injectable } from '@angular/core';

import { type KeyValueStore } from './key-value-store';

/** Keeps the session where other apps and a backup can't read it. */
@Injectable({ providedIn: 'root' })
export class SecureStorageService implements KeyValueStore {
  loadValue<T>(_key: string, _defaultValue?: T): Promise<T> {
    throw new Error('not built yet');
  }

  saveValue(_key: string, _value: unknown): Promise<void> {
    throw new Error('not built yet');
  }

  deleteValue(_key: string): Promise<void> {
    throw new Error('not built yet');
  }
}
