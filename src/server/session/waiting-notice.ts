import { InjectionToken } from '@angular/core';

/** Tells the user to wait, and answers how to take the notice away again. Neither step fails. */
export type ShowWaiting = (text: string) => Promise<() => Promise<void>>;

/** The screen's part in a sign-out. */
export const waitingNotice = new InjectionToken<ShowWaiting>('waiting notice', {
  providedIn: 'root',
  factory: () => async () => async () => undefined,
});
