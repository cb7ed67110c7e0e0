import { inject, Injectable } from '@angular/core';

import { EventService } from '@/core/events/event.service';
import { onPause, onResume } from '@/platform/app-lifecycle';
import { connectionType, onConnectionChange } from '@/platform/network';
import { PlatformService } from '@/platform/platform.service';
import { HttpService } from '@/server/transport/http.service';

/** In milliseconds: an iPhone reports a change before its connection is stable. */
const debounceTime = { connected: 7000, disconnected: 3000 };

/** Knows whether the app is offline, and publishes 'network:connected' and 'network:disconnected'. */
@Injectable({ providedIn: 'root' })
export class NetworkService {
  private readonly httpService = inject(HttpService);
  private readonly platformService = inject(PlatformService);
  private readonly eventService = inject(EventService);
  private stopWatching: (() => void) | null = null;
  private lastWaitForNetworkStatusRequestNumber = 0;

  /** Publishes nothing while the app is in the background: `ResumeService` refreshes anyway. */
  initialize(): void {
    this.watch();
    onResume(() => this.watch());
    onPause(() => {
      this.stopWatching?.();
      this.stopWatching = null;
    });
  }

  /** Also `true` for ten minutes after a failed request, unless `isOfflineNow` was called since. */
  async loadNetworkOffline(): Promise<boolean> {
    return this.httpService.hasRecentError() || (await connectionType()) === 'none';
  }

  /** For requests that the user has asked for: these are tried even just after a failed one. */
  isOfflineNow(): Promise<boolean> {
    this.httpService.clearRecentError();
    return this.loadNetworkOffline();
  }

  async loadWifiOnline(): Promise<boolean> {
    return (await connectionType()) === 'wifi';
  }

  private watch() {
    this.stopWatching ??= onConnectionChange((connected) => void this.publish(connected));
  }

  private async publish(connected: boolean) {
    if (!(await this.waitForNetworkStatus(connected))) return;
    if (connected) this.eventService.publish('network:connected', await this.loadWifiOnline());
    else this.eventService.publish('network:disconnected');
  }

  /** Whether the network still has the reported status after a while; `false` also if a later report came. */
  private async waitForNetworkStatus(connected: boolean): Promise<boolean> {
    if (!this.platformService.isIOS()) return true;
    if (((await connectionType()) !== 'none') === connected) return true;

    const request = ++this.lastWaitForNetworkStatusRequestNumber;
    const delay = connected ? debounceTime.connected : debounceTime.disconnected;
    await new Promise((resolve) => setTimeout(resolve, delay));
    if (request !== this.lastWaitForNetworkStatusRequestNumber) return false;
    return (await this.loadNetworkOffline()) !== connected;
  }
}
