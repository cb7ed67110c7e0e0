import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { Clock } from '@/core/dates/clock';
import { AppError } from '@/core/errors/app-error';
import { type AnyRecord } from '@/records/feed-object-base';
import { FeedListService } from '@/server/feed/feed-list.service';
import { receivedRecords } from '@/server/feed/received-records';
import { type UserSession, UserSessionService } from '@/server/session/user-session.service';
import { type TimeLimits } from '@/server/transport/http-transport';
import { type FeedListAnswer, sessionRefused, success } from '@/server/transport/server-messages';

import { type PostedRecord } from './record-changes';
import { RecordStore } from './record-store';

const { feedListNews } = appConfig.requestTimeouts;
/** On a line on which even a few changes take this often too long, nothing is sent. */
const mostRequests = 3;

/** Asks what others have changed of the records that are about to be sent: the server keeps what it gets last. */
@Injectable({ providedIn: 'root' })
export class RecordNews {
  private readonly clock = inject(Clock);
  private readonly feedListService = inject(FeedListService);
  private readonly recordStore = inject(RecordStore);
  private readonly userSessionService = inject(UserSessionService);

  /**
   * Answers the records with what others have changed of them a moment ago. Fails with an `AppError` where that can't be
   * had. What only this phone knows needs no news.
   */
  async hear(
    posted: readonly PostedRecord[],
    session: UserSession,
    limits?: TimeLimits,
  ): Promise<readonly PostedRecord[]> {
    const channels = [...new Set(posted.flatMap(({ isShared, kind }) => (isShared ? kind.channel : [])))];
    if (!channels.length) return posted;
    let since = session.apiLastUpdated;
    for (let requests = 1; requests <= mostRequests; requests++) {
      const asked = this.clock.time();
      const news = await this.ask(session, since, channels, limits);
      posted = await this.recordStore.applyNews(posted, copiesIn(news, posted));
      if (this.clock.time() - asked <= feedListNews) return posted;
      // Meanwhile somebody may have changed more.
      since = news.timestamp;
    }
    throw new AppError();
  }

  /** Fails with an `AppError` when the session has ended, too, and signs its user out if they don't know yet. */
  async ask(
    session: UserSession,
    since: number,
    channels: readonly string[],
    limits?: TimeLimits,
  ): Promise<FeedListAnswer> {
    const news = await this.feedListService.feedList(session.token, since, channels, limits);
    if (news.responseCode === sessionRefused) {
      await this.userSessionService.endRefusedSession(news.errorID, session, appConfig.messages.entriesKept);
    } else if (news.responseCode === success && (await this.userSessionService.isCurrent(session)))
      return news;
    throw new AppError({ hideFromUser: true });
  }
}

/** The server's copies of these records, each in its place; nothing where it has no news of one. */
function copiesIn({ feeds }: FeedListAnswer, posted: readonly PostedRecord[]): (AnyRecord | undefined)[] {
  const kinds = new Set(posted.map(({ kind }) => kind));
  const received = new Map(
    [...kinds].map((kind) => [kind, new Map(receivedRecords(kind, feeds?.[kind.channel]?.data))]),
  );
  return posted.map(({ kind, farmId, identity }) => received.get(kind)?.get(farmId)?.[identity]);
}
