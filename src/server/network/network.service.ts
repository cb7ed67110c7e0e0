import { inject, Injectable } from '@angular/core';

import { EventService } from '@/core/events/event.service';
import { onPause, onResume } from '@/platform/app-lifecycle';
import { connectionType, onConnectionChange } from '@/platform/network';
import { PlatformService } from '@/platform/platform.service';
import { HttpService } from '@/server/transport/http.service';

/** An iPhone tells of a change before its connection has settled. */
const debounceTime = { connected: 7000, disconnected: 3000 };

/** The one answer to whether the device is offline, and the news of its coming and going. */
@Injectable({ providedIn: 'root' })
export class NetworkService {
  private readonly httpService = inject(HttpService);
  private readonly platformService = inject(PlatformService);
  private readonly eventService = inject(EventService);
  private stopWatching: (() => void) | null = null;
  private lastWaitForNetworkStatusRequestNumber = 0;

  /** Nothing is told while the app is in the background: what follows a resume looks for itself. */
  initialize(): void {
    this.watch();
    onResume(() => this.watch());
    onPause(() => {
      this.stopWatching?.();
      this.stopWatching = null;
    });
  }

  /** True also for ten minutes after a failed request, until a person asks for something of the server. */
  async loadNetworkOffline(): Promise<boolean> {
    return this.httpService.hasRecentError() || (await connectionType()) === 'none';
  }

  /** For what a person asks the server for: what failed a few minutes ago may work now. */
  isOfflineNow(): Promise<boolean> {
    this.httpService.clearRecentError();
    return this.loadNetworkOffline();
  }

  async loadWifiOnline(): Promise<boolean> {
    return (await connectionType()) === 'wifi';
  }

  private watch() {
    this.stopWatching ??= onConnectionChange((connected) => void this.tell(connected));
  }

  private async tell(connected: boolean) {
    if (!(await this.waitForNetworkStatus(connected))) return;
    if (connected) this.eventService.publish('network:connected', await this.loadWifiOnline());
    else this.eventService.publish('network:disconnected');
  }

  /** Whether the network is what it was said to be; false also when a later check has taken over. */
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
