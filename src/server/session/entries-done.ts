import { InjectionToken } from '@angular/core';

/** Completes when no form or dialog has unsaved input. Awaited before a sign-out that the user hasn't asked for. */
export const entriesDone = new InjectionToken<() => Promise<void>>('entries done', {
  providedIn: 'root',
  factory: () => async () => undefined,
});
