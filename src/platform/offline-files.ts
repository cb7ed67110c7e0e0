import { isDevMode } from '@angular/core';

import { platformName, unattended } from './phone';

/** A phone has the app's files on it. A browser is given all of them, so that it opens the app and each page offline. */
export function keepFilesForOffline(): void {
  if (platformName() !== 'browser' || isDevMode()) return;
  unattended(navigator.serviceWorker?.register('ngsw-worker.js'), 'keep the files of the app');
}
