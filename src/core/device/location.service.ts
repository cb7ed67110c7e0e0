import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class LocationService {
  /** Everything in memory is dropped, and the app starts from the beginning. */
  restartApp(): void {
    console.log('LocationService.restartApp');
    location.reload();
  }
}
