import { Injectable } from '@angular/core';

import { type KeyValueStore } from './key-value-store';

/** Keeps values in one plain file. */
@Injectable({ providedIn: 'root' })
export class FileStorageService implements KeyValueStore {
  loadValue<T>(_key: string, _defaultValue?: T, _reloadFile = false): Promise<T> {
    throw new Error('not built yet');
  }

  saveValue(_key: string, _value: unknown): Promise<void> {
    throw new Error('not built yet');
  }

  deleteValue(_key: string): Promise<void> {
    throw new Error('not built yet');
  }
}
