import { inject, Injectable, Injector } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { EventService } from '@/core/events/event.service';
import { FarmService } from '@/server/farm-data/farm.service';
import { RefreshService } from '@/server/feed/refresh.service';

import { NetworkService } from './network.service';
import { OnlineStatusService } from './online-status.service';

/** In milliseconds: by then, records that the user saves together are sent. */
const delayAfterSave = 2000;
const { httpRecentErrorThresholdInMilliseconds: tenMinutes } = appConfig;

/**
 * After a failed request, sends the queue again: soon after the next save that the server answers, and if that doesn't help,
 * when the app stops counting as offline. That is tried only once, until another save or request of the user.
 */
@Injectable({ providedIn: 'root' })
export class CatchUpService {
  private readonly eventService = inject(EventService);
  private readonly farmService = inject(FarmService);
  private readonly injector = inject(Injector);
  private readonly networkService = inject(NetworkService);
  private readonly refreshService = inject(RefreshService);
  private timer?: ReturnType<typeof setTimeout>;
  private isTrying = false;
  private isDue = false;

  initialize(): void {
    this.eventService.subscribe('request:failed', () => {
      if (!this.isTrying) this.isDue = true;
      this.tryIn(tenMinutes);
    });
    this.eventService.subscribe('record:updated', () => void this.goOnAfterSave());
  }

  private async goOnAfterSave(): Promise<void> {
    this.isDue = true;
    if (!(await this.networkService.loadNetworkOffline())) this.tryIn(delayAfterSave);
  }

  private tryIn(time: number) {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => void this.tryAgain(time === tenMinutes), time);
  }

  private async tryAgain(isLastTry: boolean): Promise<void> {
    // Loaded late: the first page that shows the status creates it.
    const onlineStatusService = this.injector.get(OnlineStatusService);
    if (this.isDue && (await this.farmService.hasChangesToRetry())) {
      this.isDue = !isLastTry;
      if (!isLastTry) this.tryIn(tenMinutes);
      this.isTrying = true;
      await this.refreshService.refresh().finally(() => (this.isTrying = false));
    }
    await onlineStatusService.updateStatus();
  }
}
