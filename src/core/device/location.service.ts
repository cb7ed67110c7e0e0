/*
 * Reloads the page, which loses whatever the app held in memory.
 */
import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class LocationService {
  /** Restarts the app. */
  restartApp(): void {
    console.log('LocationService.restartApp');
    location.reload();
  }
}
