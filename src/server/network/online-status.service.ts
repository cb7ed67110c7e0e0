import { inject, Injectable } from '@angular/core';

import { idle } from '@/core/async/idle';
import { Mutex } from '@/core/async/mutex';
import { EventService } from '@/core/events/event.service';
import { FarmService } from '@/server/farm-data/farm.service';
import { RefreshService } from '@/server/feed/refresh.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { NetworkService } from './network.service';

export interface OnlineStatus {
  isOnline: boolean;
  hasQueuedChanges: boolean;
  /** The server has refused a record that is still queued. */
  hasSyncError: boolean;
  /** The last write to storage has failed, most likely because the phone is full. */
  isPhoneFull: boolean;
}

declare module '@/core/events/topics' {
  interface Topics {
    'onlineStatus:updated': [status: OnlineStatus];
  }
}

/** Publishes whether the app is online and has queued records. */
@Injectable({ providedIn: 'root' })
export class OnlineStatusService {
  private readonly networkService = inject(NetworkService);
  private readonly farmService = inject(FarmService);
  private readonly refreshService = inject(RefreshService);
  private readonly eventService = inject(EventService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly updates = new Mutex();
  private hasSyncError = false;
  private mostRecentStatus?: OnlineStatus;

  constructor() {
    const update = () => void this.updateStatus();
    this.eventService.subscribe('network:connected', () => void this.refreshAndUpdateStatus());
    this.eventService.subscribe('network:disconnected', update);
    this.eventService.subscribe('record:updated', update);
    this.eventService.subscribe('app:resumed', update);
    this.eventService.subscribe('feed:refreshed', update);
    this.eventService.subscribe('syncError:updated', (hasSyncError) => {
      this.hasSyncError = hasSyncError;
      update();
    });
    // Finds out whether the phone is full. Offline, nothing else is written before the user saves a record.
    void idle().then(() => this.sessionStorageService.rememberValue('roomCheck', true).then(update));
  }

  async loadStatus(): Promise<OnlineStatus> {
    const isOnline = !(await this.networkService.loadNetworkOffline());
    const hasQueuedChanges = await this.farmService.hasQueuedChanges();
    if (!hasQueuedChanges && this.hasSyncError) {
      console.log('OnlineStatusService.loadStatus no queued changes so clearing sync error.');
      this.hasSyncError = false;
    }
    const isPhoneFull = !this.sessionStorageService.canWrite;
    this.mostRecentStatus = { isOnline, hasQueuedChanges, hasSyncError: this.hasSyncError, isPhoneFull };
    return this.mostRecentStatus;
  }

  async loadMostRecentStatus(): Promise<OnlineStatus> {
    return this.mostRecentStatus ?? this.loadStatus();
  }

  private async refreshAndUpdateStatus() {
    await this.refreshService.refresh();
    await this.updateStatus();
  }

  /** One after the other, so that the last status to be published is also the latest. */
  updateStatus(): Promise<void> {
    return this.updates.run(async () => {
      this.eventService.publish('onlineStatus:updated', await this.loadStatus());
    });
  }
}
