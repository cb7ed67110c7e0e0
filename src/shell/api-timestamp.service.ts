import { inject, Injectable } from '@angular/core';

import { DateService } from '@/core/dates/date.service';
import { EventService } from '@/core/events/event.service';
import { onPause, onResume } from '@/platform/app-lifecycle';

/** At noon and midnight, what is due on the screens changes: then they load again. */
@Injectable({ providedIn: 'root' })
export class ApiTimestampService {
  private readonly dateService = inject(DateService);
  private readonly eventService = inject(EventService);
  /** The half-day that the screens show. */
  private lastKnownApiTimestamp = this.dateService.getCurrentApiTimestamp();
  private timerReference?: ReturnType<typeof setTimeout>;

  constructor() {
    this.eventService.subscribe(
      'feed:refreshed',
      () => (this.lastKnownApiTimestamp = this.dateService.getCurrentApiTimestamp()),
    );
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
      this.createTimer();
    }, this.dateService.getMillisecondsTillNextAmPmBoundary());
  }
}
