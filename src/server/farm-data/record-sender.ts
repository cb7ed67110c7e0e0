import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { AppError } from '@/core/errors/app-error';
import { EventService } from '@/core/events/event.service';
import { type Edit } from '@/records/merge/edit';
import { type UserSession } from '@/server/session/user-session.service';
import { ApiService } from '@/server/transport/api.service';
import { isRefusal, type TimeLimits } from '@/server/transport/http-transport';
import { type FeedPostResponse, sessionRefused, success } from '@/server/transport/server-messages';

import { oneByOne, type PostResult, type PostForm, together } from './post-payloads';
import { PostTurns } from './post-turns';
import {
  applyLostResponse,
  applyResponse,
  beginPost,
  beginUnstored,
  dropOrphans,
  type PostedRecord,
} from './record-changes';
import { RecordStore } from './record-store';
import { type RecordRef, type RecordTransaction } from './record-transaction';
import { ServerChanges } from './server-changes';

export interface PostOutcome {
  /** The records as they were sent, merged with what others have changed. None if the server had it all already. */
  readonly posted: readonly PostedRecord[];
  /** What the server has said of each record, or else why it has said nothing. */
  readonly results?: readonly PostResult[];
  readonly noResponse?: AppError;
  /** They weren't even posted, since the download of others' changes has failed. */
  readonly lacksNews?: boolean;
  /** The server has refused the whole request, maybe because of one record. */
  readonly isRefused?: boolean;
}

/** A user waits for a save, so it has short time limits; nobody waits for the queue. */
interface PostWay extends PostForm {
  readonly download?: TimeLimits;
  readonly post?: number;
}

const { feedListBeforePost, feedPostQueue } = appConfig.requestTimeouts;
const ways = {
  save: { ...oneByOne, download: [feedListBeforePost] },
  batch: { ...together, download: [feedListBeforePost] },
  queue: { ...oneByOne, post: feedPostQueue },
} satisfies Record<string, PostWay>;

/**
 * The way of all records to the server. Each waits for its turn and is merged with what others have changed of it. Then it is
 * posted, and the server's version is stored.
 */
@Injectable({ providedIn: 'root' })
export class RecordSender {
  private readonly apiService = inject(ApiService);
  private readonly eventService = inject(EventService);
  private readonly postTurns = inject(PostTurns);
  private readonly recordStore = inject(RecordStore);
  private readonly serverChanges = inject(ServerChanges);

  /**
   * Posts what is queued of these records when their turn comes, which may be a later save. It stays queued until the server
   * accepts it. If a whole request is refused, nobody knows because of which record.
   */
  postQueued(refs: readonly RecordRef[], session: UserSession, way: 'save' | 'queue'): Promise<PostOutcome> {
    return this.postTurns.take(refs, async () => {
      const begin = (tx: RecordTransaction) => refs.flatMap((ref) => beginPost(tx, ref) ?? []);
      const outcome = await this.post(await this.recordStore.change([], begin), session, ways[way]);
      return outcome.results ? { ...outcome, results: await this.store(outcome.results) } : outcome;
    });
  }

  /** Posts edits that are stored only after that, unless the server refuses them. Without a response, they are also queued. */
  postUnstored(edits: readonly (RecordRef & Edit)[], session: UserSession): Promise<PostOutcome> {
    return this.postTurns.take(edits, async () => {
      const begin = (tx: RecordTransaction) => edits.map((edit) => beginUnstored(tx, edit));
      const outcome = await this.post(await this.recordStore.change(edits, begin), session, ways.batch);
      // Here, the server takes all of them or none.
      const { posted, noResponse, results = posted.map((ref) => ({ posted: ref })) } = outcome;
      if (!noResponse) return { posted, results: await this.store(results) };
      await this.recordStore.change(posted, (tx) => posted.forEach((ref) => applyLostResponse(tx, ref)));
      return outcome;
    });
  }

  /** Returns the results with the versions that are stored then. */
  private store(results: readonly PostResult[]): Promise<PostResult[]> {
    const refs = results.map(({ posted }) => posted);
    return this.recordStore.storeNews(refs, (tx) => {
      const stored = results.map(({ posted, copy, error }) => {
        tx.dropUnstored(posted);
        if (copy) applyResponse(tx, posted, copy);
        else tx.mark(posted, 'refused');
        return { posted, copy: copy && tx.stored(posted), error };
      });
      dropOrphans(tx);
      return stored;
    });
  }

  private async post(
    records: readonly PostedRecord[],
    session: UserSession,
    way: PostWay,
  ): Promise<PostOutcome> {
    let posted = records;
    try {
      posted = await this.serverChanges.mergeInto(records, session, way.download);
      return posted.length ? await this.send(posted, session, way) : { posted, results: [] };
    } catch (error) {
      if (!(error instanceof AppError)) throw error;
      return { posted, noResponse: error, lacksNews: true };
    }
  }

  private async send(
    posted: readonly PostedRecord[],
    session: UserSession,
    way: PostWay,
  ): Promise<PostOutcome> {
    let response: FeedPostResponse;
    try {
      response = await this.apiService.feedPost(session.token, way.payloadsOf(posted), way.post);
    } catch (error) {
      if (!(error instanceof AppError)) throw error;
      return { posted, noResponse: error, isRefused: isRefusal(error.httpError) };
    }
    const { responseCode, errorID, message, path, payload } = response;
    if (responseCode === success) {
      const hasResults = Array.isArray(payload) && payload.some((result) => !!result);
      return hasResults
        ? { posted, results: way.matchResults(payload, posted) }
        : { posted, noResponse: new AppError() };
    }
    console.warn(`Feed/Post was refused with code ${responseCode}: ${errorID} ${message} ${path}`);
    if (responseCode !== sessionRefused) return { posted, isRefused: true };
    // The server also sends this code for a record that it can't accept. If the session has ended, this download fails.
    const [{ kind }] = posted;
    await this.serverChanges.download(session, session.apiLastUpdated, [kind.channel], way.download);
    this.eventService.publish('syncError:updated', true);
    return { posted, noResponse: new AppError({ hideFromUser: true }), isRefused: true };
  }
}
