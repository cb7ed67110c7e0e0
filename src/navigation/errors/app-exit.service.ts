import { Injectable } from '@angular/core';

/** Ends a run of the app that can't go on. */
@Injectable({ providedIn: 'root' })
export class AppExitService {
  /** Once people were told, nothing starts any more. */
  userNotified = false;

  exitApp(_error: unknown): void {
    throw new Error('not built yet');
  }
}
