import { Injectable } from '@angular/core';

import { IndexedDbStore } from './indexed-db-store';

/** What belongs to this installation and not to a farm: push registration and the notifications wanted. */
@Injectable({ providedIn: 'root' })
export class LocalSettingsService extends IndexedDbStore {
  initialize(_name: string, _storeName: string): Promise<void> {
    throw new Error('not built yet');
  }
}
