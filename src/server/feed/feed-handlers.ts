import { InjectionToken } from '@angular/core';

import { type FeedUpdateType } from '@/server/transport/server-messages';

/** Stores a channel that is neither kept as received nor a plain map of records for each farm. */
export interface FeedHandler {
  readonly channel: string;
  handleFeed(data: unknown, updateType: FeedUpdateType | undefined): Promise<void>;
}

/**
 * The subjects' own channels, provided at boot with `multi: true`. The server is asked only for channels that
 * somebody keeps.
 */
export const feedHandlers = new InjectionToken<readonly FeedHandler[]>('feed handlers', {
  providedIn: 'root',
  factory: () => [],
});
