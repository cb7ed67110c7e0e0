import { Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';

import { IndexedDbStore } from './indexed-db-store';

/** The farms' data, what waits to be sent, and what the app remembers for each user. */
@Injectable({ providedIn: 'root' })
export class SessionStorageService extends IndexedDbStore {
  protected logName = 'SessionStorageService';

  constructor() {
    super();
    // When this fails, the next operation tries again, and its caller hears of it.
    this.open(appConfig.storageOverallName, 'SessionData').catch(console.error);
  }
}
