import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { Clock } from '@/core/dates/clock';
import { AppError } from '@/core/errors/app-error';
import { FeedListService } from '@/server/feed/feed-list.service';
import { receivedRecords } from '@/server/feed/received-records';
import { type UserSession, UserSessionService } from '@/server/session/user-session.service';
import { type TimeLimits } from '@/server/transport/http-transport';
import { type FeedListResponse, sessionRefused, success } from '@/server/transport/server-messages';

import { type LatestVersions, mergeBeforePost, type PostedRecord } from './record-changes';
import { RecordStore } from './record-store';

const { messages, requestTimeouts } = appConfig;
/** If so many downloads in a row are too slow, the post fails. Only the queue waits that long. */
const maxRequests = 3;

/**
 * Downloads what others have changed of records that are about to be posted, and merges it into them: the server keeps
 * the version that it gets last.
 */
@Injectable({ providedIn: 'root' })
export class ServerChanges {
  private readonly clock = inject(Clock);
  private readonly feedListService = inject(FeedListService);
  private readonly recordStore = inject(RecordStore);
  private readonly userSessionService = inject(UserSessionService);

  /**
   * Returns the records to post, merged with the server's latest versions; downloads nothing if only this phone has
   * them. Fails with an `AppError` if the download does.
   */
  async mergeInto(
    posted: readonly PostedRecord[],
    session: UserSession,
    limits?: TimeLimits,
  ): Promise<readonly PostedRecord[]> {
    const channels = [...new Set(posted.flatMap(({ state, kind }) => (state === 'new' ? [] : kind.channel)))];
    if (!channels.length) return posted;
    let since = session.apiLastUpdated;
    for (let requests = 1; requests <= maxRequests; requests++) {
      const startedAt = this.clock.time();
      const changes = await this.download(session, since, channels, limits);
      const latest = latestIn(changes, posted);
      // Whatever was changed there, posting would replace it. The second time, nobody can tell.
      if (posted.some((ref) => ref.state === 'changed' && latest(ref) === null)) throw new AppError();
      posted = await this.recordStore.storeNews(posted, (tx) =>
        posted.flatMap((ref) => mergeBeforePost(tx, ref, latest) ?? []),
      );
      if (this.clock.time() - startedAt <= requestTimeouts.feedListBeforeQueue) return posted;
      // During a slow download, others may have changed more.
      since = changes.timestamp;
    }
    throw new AppError();
  }

  /** Fails with an `AppError` also if the session has ended, and signs its user out if that hasn't happened yet. */
  async download(
    session: UserSession,
    since: number,
    channels: readonly string[],
    limits?: TimeLimits,
  ): Promise<FeedListResponse> {
    const response = await this.feedListService.feedList(session.token, since, channels, limits);
    if (response.responseCode === sessionRefused) {
      await this.userSessionService.endRefusedSession(response.errorID, session, messages.entriesKept);
    } else if (response.responseCode === success && (await this.userSessionService.isCurrent(session)))
      return response;
    throw new AppError({ hideFromUser: true });
  }
}

/** Finds the downloaded version of a record. */
function latestIn({ feeds }: FeedListResponse, posted: readonly PostedRecord[]): LatestVersions {
  const kinds = new Set(posted.map(({ kind }) => kind));
  const received = new Map(
    [...kinds].map((kind) => [kind, new Map(receivedRecords(kind, feeds?.[kind.channel]?.data))]),
  );
  return ({ kind, farmId, identity }) => received.get(kind)?.get(farmId)?.[identity];
}
