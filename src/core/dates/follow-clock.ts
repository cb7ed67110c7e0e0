import { inject, type Signal, signal } from '@angular/core';

import { listen } from '@/core/events/listen';

import { Clock } from './clock';
import { type Now } from './time';

/**
 * The present, for what may stay open on a phone in somebody's pocket: it changes with the half-day. Until then, its
 * `time` stays as it was. Call it where `inject` may be called.
 */
export function followClock(): Signal<Now> {
  const clock = inject(Clock);
  const now = signal(clock.now(), { equal: (one, other) => one.halfDay === other.halfDay });
  // At noon and midnight, and when the app comes back after them, the screens hear this.
  listen('feed:refreshed', () => now.set(clock.now()));
  return now.asReadonly();
}
