import { inject, Injectable } from '@angular/core';

import { DateService } from '@/core/dates/date.service';
import { EventService } from '@/core/events/event.service';
import { onPause, onResume } from '@/platform/app-lifecycle';
import { RefreshService } from '@/server/feed/refresh.service';

/** At noon and midnight, other treatments are due: reloads the screens, and refreshes from the server. */
@Injectable({ providedIn: 'root' })
export class ApiTimestampService {
  private readonly dateService = inject(DateService);
  private readonly eventService = inject(EventService);
  private readonly refreshService = inject(RefreshService);
  /** The half-day that the screens show. */
  private lastKnownApiTimestamp = this.dateService.getCurrentApiTimestamp();
  private timerReference?: ReturnType<typeof setTimeout>;

  constructor() {
    this.eventService.subscribe(
      'feed:refreshed',
      () => (this.lastKnownApiTimestamp = this.dateService.getCurrentApiTimestamp()),
    );
    this.createTimer();
    onPause(() => clearTimeout(this.timerReference));
    onResume(() => this.createTimer());
  }

  checkForUpdate(): void {
    if (this.lastKnownApiTimestamp === this.dateService.getCurrentApiTimestamp()) return;
    this.eventService.publish('feed:refreshed');
  }

  private createTimer(): void {
    clearTimeout(this.timerReference);
    this.timerReference = setTimeout(() => {
      this.checkForUpdate();
      void this.refreshService.refresh();
      this.createTimer();
    }, this.dateService.getMillisecondsTillNextAmPmBoundary());
  }
}
