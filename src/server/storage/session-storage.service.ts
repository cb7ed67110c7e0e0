import { Injectable } from '@angular/core';

import { IndexedDbStore } from './indexed-db-store';

/** The farms' data, what waits to be sent, and what the app remembers for each user. */
@Injectable({ providedIn: 'root' })
export class SessionStorageService extends IndexedDbStore {}
