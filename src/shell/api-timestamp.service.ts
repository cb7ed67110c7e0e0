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

  /** True if the half-day is another one. */
  checkForUpdate(): boolean {
    const isOver = this.lastKnownApiTimestamp !== this.dateService.getCurrentApiTimestamp();
    if (isOver) this.eventService.publish('feed:refreshed');
    return isOver;
  }

  /** Looks at each full minute, since the network may set the clock of an open app right. */
  private createTimer(): void {
    clearTimeout(this.timerReference);
    this.timerReference = setTimeout(
      () => {
        if (this.checkForUpdate()) void this.refreshService.refresh();
        this.createTimer();
      },
      60_000 - (this.dateService.getCurrentTimestamp() % 60_000),
    );
  }
}
