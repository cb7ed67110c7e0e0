import { isDevMode } from '@angular/core';

import { platformName, unattended } from './phone';

/** Stores the app's files in a browser, so that it opens every page offline. A phone has them anyway. */
export function keepFilesForOffline(): void {
  if (platformName() !== 'browser' || isDevMode()) return;
  unattended(navigator.serviceWorker?.register('ngsw-worker.js'), 'keep the files of the app');
}
