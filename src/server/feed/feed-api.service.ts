import { inject, Injectable } from '@angular/core';

import { Mutex } from '@/core/async/mutex';
import { Clock } from '@/core/dates/clock';
import { ErrorService } from '@/core/errors/error.service';
import { EventService } from '@/core/events/event.service';
import { FarmService } from '@/server/farm-data/farm.service';
import { type UserSession, UserSessionService } from '@/server/session/user-session.service';
import { type FeedListResponse, sessionRefused, success } from '@/server/transport/server-messages';

import { type FeedDownload } from './feed-list.service';
import { FeedStorageService } from './feed-storage.service';
import { SettingsService } from '@/server/settings/settings.service';

/** Stores a download, and then publishes 'feed:refreshed'. */
@Injectable({ providedIn: 'root' })
export class FeedApiService {
  private readonly clock = inject(Clock);
  private readonly userSessionService = inject(UserSessionService);
  private readonly settingsService = inject(SettingsService);
  private readonly feedStorageService = inject(FeedStorageService);
  private readonly farmService = inject(FarmService);
  private readonly eventService = inject(EventService);
  private readonly errorService = inject(ErrorService);
  private readonly downloads = new Mutex();

  /**
   * Returns `false`, and stores nothing, if the session that has requested the download has ended meanwhile. If a channel
   * can't be stored, this fails after all others are stored.
   */
  processFeedListResponse(download: FeedDownload, session?: UserSession): Promise<boolean> {
    return this.downloads.run(async () => {
      if (session && !(await this.userSessionService.isCurrent(session))) return false;
      await this.checkResponseCode(download, session);
      try {
        if (download.settings) await this.settingsService.saveSettings(download.settings);
        await this.processFeeds(download);
        await this.feedStorageService.saveStoredChannels(download);
        if (session) await this.stamp(session, download);
      } finally {
        await this.farmService.updateCurrentFarm();
        this.eventService.publish('feed:refreshed');
      }
      return true;
    });
  }

  /** Called before 'feed:refreshed', since screens show the time of the last download. */
  private async stamp(session: UserSession, { timestamp }: FeedDownload): Promise<void> {
    const isInStep = !(await this.farmService.hasQueuedChanges());
    await this.userSessionService.continueSession(session, {
      apiLastUpdated: timestamp,
      ...(isInStep && { localLastUpdated: this.clock.time() }),
    });
  }

  private async checkResponseCode({ responseCode, errorID }: FeedListResponse, session?: UserSession) {
    if (responseCode === success) return;
    if (responseCode !== sessionRefused) {
      return this.errorService.reject(`feed/list failed with responseCode: ${responseCode}`);
    }
    await this.userSessionService.endRefusedSession(errorID, session);
    return this.errorService.rejectWithHiddenMessage(`feed/list refused the session: ${errorID}`);
  }

  /** Stores one channel after the other, so that the screen can update in between. */
  private async processFeeds({ feeds, requestedAt, isIncremental }: FeedDownload) {
    const failures: unknown[] = [];
    for (const channel of Object.keys(feeds)) {
      try {
        const updateType = feeds[channel]?.updateType ?? (isIncremental ? 'INCREMENTAL' : 'FULL');
        await this.feedStorageService.storeFeed(channel, { ...feeds[channel], updateType }, requestedAt);
      } catch (failure) {
        console.error(`FeedApiService could not store ${channel}:`, failure);
        failures.push(failure);
      }
    }
    if (failures.length) throw failures[0];
  }
}
