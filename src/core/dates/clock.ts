import { Injectable } from '@angular/core';

import { type Moment, type Now, nowAt } from './time';

/** The one source of the current time. Rules never ask it: they take `now` as an argument. */
@Injectable({ providedIn: 'root' })
export class Clock {
  time(): Moment {
    return Date.now();
  }

  /** Read once for each load, so that everything a screen shows belongs to the same moment. */
  now(): Now {
    return nowAt(this.time());
  }
}
