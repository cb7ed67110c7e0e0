/*
 * Runs a refresh on request and turns its outcome into at most one alert. Callers share the run in
 * progress, and a signal tells the screens when data is being fetched.
 */
import { inject, Injectable, signal } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { RefreshService } from '@/server/feed/refresh.service';
import { NetworkService } from '@/server/network/network.service';
import { OnlineStatusService } from '@/server/network/online-status.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

const { messages } = appConfig;

/** Syncs when the user asks for it, with an alert if it fails. */
@Injectable({ providedIn: 'root' })
export class SyncService {
  readonly isSyncing = signal(false);

  private readonly alertService = inject(AlertService);
  private readonly networkService = inject(NetworkService);
  private readonly onlineStatusService = inject(OnlineStatusService);
  private readonly refreshService = inject(RefreshService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly userSessionService = inject(UserSessionService);
  private running?: Promise<void>;

  /** A second call while the first is running waits for the same result, so there is only one alert. */
  sync(): Promise<void> {
    // Cleared on failure too, or every later call would get the old result.
    return (this.running ??= this.start().finally(() => (this.running = undefined)));
  }

  private async start(): Promise<void> {
    // Checked before the signal is set, so an offline phone does not show that it is syncing.
    if (await this.networkService.isOfflineNow()) {
      // Not awaited: the sync ends without waiting for the alert.
      void this.alertService.info(messages.deviceOffline);
      return;
    }
    this.isSyncing.set(true);
    const hasArrived = await this.refreshService.refresh().finally(() => this.isSyncing.set(false));
    void this.onlineStatusService.updateStatus();
    // Read after the refresh, since the user may have logged out during it and should then see no
    // alert.
    const isSignedIn = await this.userSessionService.loadSession();
    if (hasArrived || !isSignedIn) return;
    const { canWrite } = this.sessionStorageService;
    // If the phone cannot store data, the server is not to blame.
    void this.alertService.info(canWrite ? messages.serviceUnavailable : messages.phoneFull);
  }
}
