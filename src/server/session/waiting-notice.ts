import { InjectionToken } from '@angular/core';

/** Shows a text while the user has to wait, and returns a function that hides it. Neither fails. */
export type ShowWaiting = (text: string) => Promise<() => Promise<void>>;

/** Shown during a sign-out. */
export const waitingNotice = new InjectionToken<ShowWaiting>('waiting notice', {
  providedIn: 'root',
  factory: () => async () => async () => undefined,
});
