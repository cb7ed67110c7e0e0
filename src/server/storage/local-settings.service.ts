import { Injectable } from '@angular/core';

import { IndexedDbStore } from './indexed-db-store';

/** What belongs to this installation and not to a farm: push registration and the notifications wanted. */
@Injectable({ providedIn: 'root' })
export class LocalSettingsService extends IndexedDbStore {
  protected logName = 'LocalSettingsService';

  /** To be completed before anything is read or stored. */
  initialize(name: string, storeName: string): Promise<void> {
    this.logName = `${name}:${storeName}`;
    return this.open(name, storeName);
  }

  override saveValue(key: string, value: unknown): Promise<void> {
    this.log('saveValue', key);
    return super.saveValue(key, value);
  }
}
