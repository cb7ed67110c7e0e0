/*
 * Remembers the moment at which `initialize` ran, taken from the injected clock. Running it again
 * replaces that moment with a new one.
 */
import { inject, Injectable } from '@angular/core';

import { Clock } from '@/core/dates/clock';
import { type Moment } from '@/core/dates/time';

@Injectable({ providedIn: 'root' })
export class AppInfoService {
  private readonly clock = inject(Clock);
  private appStartTime?: Moment;

  async initialize(): Promise<void> {
    this.appStartTime = this.clock.time();
  }

  /** `undefined` until `initialize` has run. */
  getAppStartTime(): Moment | undefined {
    return this.appStartTime;
  }
}
