import { InjectionToken } from '@angular/core';

import { type FeedUpdateType } from '@/server/transport/server-messages';

/** Handles a channel that only one feature uses. Called after farms' records in it were stored. */
export interface FeedHandler {
  readonly channel: string;
  handleFeed(data: unknown, updateType: FeedUpdateType | undefined): Promise<void>;
}

/** Provided at boot, each with `multi: true`. */
export const feedHandlers = new InjectionToken<readonly FeedHandler[]>('feed handlers', {
  providedIn: 'root',
  factory: () => [],
});
