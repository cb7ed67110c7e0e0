import { Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';

import { IndexedDbStore } from './indexed-db-store';

/** Stores the farms' data, the queue, and the choices of each user. */
@Injectable({ providedIn: 'root' })
export class SessionStorageService extends IndexedDbStore {
  protected logName = 'SessionStorageService';

  constructor() {
    super();
    // If this fails, the next operation tries again, and fails too if it has to.
    this.open(appConfig.storageOverallName, 'SessionData').catch(console.error);
  }
}
