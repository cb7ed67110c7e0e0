import { inject, type Signal, signal } from '@angular/core';

import { listen } from '@/core/events/listen';

import { Clock } from './clock';
import { type Now } from './time';

/**
 * The current time, for screens that may stay open for days. It changes only with the half-day, so its `time` may be
 * hours old. Call it where `inject` may be called.
 */
export function followClock(): Signal<Now> {
  const clock = inject(Clock);
  const now = signal(clock.now(), { equal: (one, other) => one.halfDay === other.halfDay });
  // Also published at noon and midnight, and when the app resumes after them.
  listen('feed:refreshed', () => now.set(clock.now()));
  return now.asReadonly();
}
