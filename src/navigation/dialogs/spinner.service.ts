import { Injectable } from '@angular/core';

/** Tells people to wait. Whoever shows a spinner dismisses it once, also on failure. */
@Injectable({ providedIn: 'root' })
export class SpinnerService {
  /** Shows nothing while the app counts as offline, since nothing is waited for then. */
  showSpinner(_text: string): Promise<void> {
    throw new Error('not built yet');
  }

  showSpinnerSendingChanges(): Promise<void> {
    throw new Error('not built yet');
  }

  showSpinnerCheckingForUpdates(): Promise<void> {
    throw new Error('not built yet');
  }

  /** Closes the newest one. */
  dismissSpinner(): Promise<void> {
    throw new Error('not built yet');
  }

  isShowing(): boolean {
    throw new Error('not built yet');
  }
}
