import { InjectionToken } from '@angular/core';

/** Completes as soon as nobody is filling anything in. Whoever signs a person out unasked waits for it. */
export const entriesDone = new InjectionToken<() => Promise<void>>('entries done', {
  providedIn: 'root',
  factory: () => async () => undefined,
});
