import { InjectionToken } from '@angular/core';

import { type FeedUpdateType } from '@/server/transport/server-messages';

/** Keeps what only its subject understands of a channel. Records of farms are stored before it is called. */
export interface FeedHandler {
  readonly channel: string;
  handleFeed(data: unknown, updateType: FeedUpdateType | undefined): Promise<void>;
}

/** The subjects' handlers, each provided at boot with `multi: true`. */
export const feedHandlers = new InjectionToken<readonly FeedHandler[]>('feed handlers', {
  providedIn: 'root',
  factory: () => [],
});
