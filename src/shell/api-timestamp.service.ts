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
  private timers: readonly ReturnType<typeof setTimeout>[] = [];

  constructor() {
    this.eventService.subscribe(
      'feed:refreshed',
      () => (this.lastKnownApiTimestamp = this.dateService.getCurrentApiTimestamp()),
    );
    this.createTimers();
    onPause(() => this.endTimers());
    onResume(() => this.createTimers());
  }

  checkForUpdate(): void {
    if (this.lastKnownApiTimestamp === this.dateService.getCurrentApiTimestamp()) return;
    this.eventService.publish('feed:refreshed');
  }

  private createTimers(): void {
    this.endTimers();
    const atNextHalfDay = setTimeout(() => {
      this.checkForUpdate();
      void this.refreshService.refresh();
      this.createTimers();
    }, this.dateService.getMillisecondsTillNextAmPmBoundary());
    // The network may set the phone's clock right while the app is open: a form mustn't go on with yesterday's date.
    const eachMinute = setInterval(() => this.checkForUpdate(), 60_000);
    this.timers = [atNextHalfDay, eachMinute];
  }

  private endTimers() {
    for (const timer of this.timers) clearTimeout(timer);
  }
}
