import { Injectable } from '@angular/core';

/** The one answer to whether the device is offline. */
@Injectable({ providedIn: 'root' })
export class NetworkService {
  initialize(): void {
    throw new Error('not built yet');
  }

  /** True also for ten minutes after a failed request, until `HttpService.clearRecentError`. */
  loadNetworkOffline(): Promise<boolean> {
    throw new Error('not built yet');
  }

  loadWifiOnline(): Promise<boolean> {
    throw new Error('not built yet');
  }
}
