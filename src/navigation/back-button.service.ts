import { Injectable } from '@angular/core';

/** What the phone's back key does. */
@Injectable({ providedIn: 'root' })
export class BackButtonService {
  initialize(): void {
    throw new Error('not built yet');
  }
}
