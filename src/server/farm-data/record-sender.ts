import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { AppError } from '@/core/errors/app-error';
import { EventService } from '@/core/events/event.service';
import { type AnyRecord } from '@/records/feed-object-base';
import { type RecordKind } from '@/records/record-kind';
import { type UserSession } from '@/server/session/user-session.service';
import { ApiService } from '@/server/transport/api.service';
import { isRefusal, type TimeLimits } from '@/server/transport/http-transport';
import {
  type FeedPostResponse,
  type FeedPostPayload,
  type FeedPostResult,
  sessionRefused,
  success,
} from '@/server/transport/server-messages';

import { type PostedRecord } from './record-changes';
import { ServerChanges } from './server-changes';
import { type RecordWithRef } from './record-transaction';

/** The outcome of a request: `results` with one entry for each of its payloads, or else why there are none. */
export interface PostOutcome {
  /** The records as they were sent, merged with what others have changed. */
  readonly posted: readonly PostedRecord[];
  readonly results?: readonly (FeedPostResult | null)[];
  /** There are no results, and the records stay queued. */
  readonly noResponse?: AppError;
  /** The server has refused the whole request, maybe because of one record. */
  readonly isRefused?: boolean;
}

const timeouts = appConfig.requestTimeouts;
/** A user waits for a save, so it has short time limits; nobody waits for the queue. */
const limits = {
  save: { download: [timeouts.feedListBeforePost], post: undefined },
  queue: { download: undefined, post: timeouts.feedPostQueue },
} satisfies Record<string, { download?: TimeLimits; post?: number }>;

/** Merges records with what others have changed of them, posts them, and separates refusals from lost requests. */
@Injectable({ providedIn: 'root' })
export class RecordSender {
  private readonly apiService = inject(ApiService);
  private readonly eventService = inject(EventService);
  private readonly serverChanges = inject(ServerChanges);

  async post(
    session: UserSession,
    records: readonly PostedRecord[],
    payloadsOf: (posted: readonly PostedRecord[]) => readonly FeedPostPayload[],
    by: keyof typeof limits = 'save',
  ): Promise<PostOutcome> {
    let posted = records;
    try {
      posted = await this.serverChanges.mergeInto(records, session, limits[by].download);
      // After the merge, the server may have it all already.
      return posted.length
        ? await this.send(session, posted, payloadsOf(posted), by)
        : { posted, results: [] };
    } catch (error) {
      if (!(error instanceof AppError)) throw error;
      return { posted, noResponse: error };
    }
  }

  private async send(
    session: UserSession,
    posted: readonly PostedRecord[],
    payloads: readonly FeedPostPayload[],
    by: keyof typeof limits,
  ): Promise<PostOutcome> {
    let response: FeedPostResponse;
    try {
      response = await this.apiService.feedPost(session.token, payloads, limits[by].post);
    } catch (error) {
      if (!(error instanceof AppError)) throw error;
      return { posted, noResponse: error, isRefused: isRefusal(error.httpError) };
    }
    const { responseCode, errorID, message, path, payload } = response;
    if (responseCode === success) {
      const hasResults = payload?.some((result) => !!result);
      return hasResults ? { posted, results: payload } : { posted, noResponse: new AppError() };
    }
    console.warn(`Feed/Post was refused with code ${responseCode}: ${errorID} ${message} ${path}`);
    if (responseCode !== sessionRefused) return { posted, isRefused: true };
    // The server also sends this code for a record that it can't accept. If the session has ended, this download fails.
    const [{ kind }] = posted;
    await this.serverChanges.download(session, session.apiLastUpdated, [kind.channel], limits[by].download);
    this.eventService.publish('syncError:updated', true);
    return { posted, noResponse: new AppError({ hideFromUser: true }), isRefused: true };
  }
}

/** Fields that only this phone uses. */
const notSent = {
  storedUnder: undefined,
  entered: undefined,
  formerVersions: undefined,
} satisfies AnyRecord;

/** The payload for one record. */
export function buildPostRequestPayload({ kind, record }: RecordWithRef): FeedPostPayload {
  const object = { ...record, ...notSent };
  delete object.updatedLocally;
  delete object.localId;
  delete object.localFarmId;
  return payload(kind, { name: kind.methodName!, object });
}

/** Returns the server's version of a record, or the one sent if the result has none; `undefined` if it was refused. */
export function copyOf(ref: RecordWithRef, result?: FeedPostResult | null): AnyRecord | undefined {
  if (!result?.successful) return undefined;
  const { objects, object } = result.result ?? {};
  const copies = (objects ?? [object]) as (AnyRecord | null | undefined)[];
  return copies.find((copy) => copy && isCopyOf(ref, copy)) ?? ref.record;
}

/** Whether a result contains this record. */
export function isNamedBy(ref: RecordWithRef, result: FeedPostResult | null): boolean {
  const { object } = result?.result ?? {};
  return !!object && isCopyOf(ref, object);
}

/** Some records that the server has created have no GUID: these are compared by their `id`, if they have one. */
function isCopyOf({ kind, identity, record }: RecordWithRef, copy: AnyRecord): boolean {
  const isWithoutGuid = !copy.externalGUID && !record.externalGUID;
  const isSameId = isWithoutGuid && (!record.id || copy.id === record.id);
  const comparable = isSameId ? { ...copy, storedUnder: identity } : copy;
  return Object.keys(copy).length > 0 && kind.getExternalObjectId(comparable) === identity;
}

/** The payload for several records of one kind. */
export function buildBatchPayload(batch: readonly RecordWithRef[]): FeedPostPayload {
  const [{ kind }] = batch;
  const objects = batch.map(({ record }) => ({ ...record, ...notSent }));
  return objects.length === 1
    ? payload(kind, { name: kind.methodName!, object: objects[0] })
    : payload(kind, { name: kind.methodNameBatch!, objects });
}

function payload(
  { channel }: RecordKind,
  method: Omit<FeedPostPayload['method'], 'returnTargetObject'>,
): FeedPostPayload {
  return { channel, method: { ...method, returnTargetObject: true } };
}
