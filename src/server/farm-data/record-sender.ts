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
import { type ReferencedRecord } from './record-transaction';

/** What came of a request: an answer for each of its items, or a refusal of it all. */
export interface PostOutcome {
  /** The records as they were sent, with what others have changed of them. */
  readonly posted: readonly PostedRecord[];
  readonly results?: readonly (FeedPostResult | null)[];
  /** The server has said nothing about the records: they wait. */
  readonly noResponse?: AppError;
  /** It has refused the whole request, maybe because of one record. */
  readonly isRefused?: boolean;
}

const timeouts = appConfig.requestTimeouts;
/** How long a request may take. Somebody waits for what they have just saved, but not for what the queue sends. */
const limits = {
  save: { download: [timeouts.feedListBeforePost], post: undefined },
  queue: { download: undefined, post: timeouts.feedPostQueue },
} satisfies Record<string, { download?: TimeLimits; post?: number }>;

/** Merges records with what others have changed of them, posts them, and tells refusals from requests that got lost. */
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
      // The server may have all of it already.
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
    let answer: FeedPostResponse;
    try {
      answer = await this.apiService.feedPost(session.token, payloads, limits[by].post);
    } catch (error) {
      if (!(error instanceof AppError)) throw error;
      return { posted, noResponse: error, isRefused: isRefusal(error.httpError) };
    }
    const { responseCode, errorID, message, path, payload } = answer;
    if (responseCode === success) {
      const saysSomething = payload?.some((result) => !!result);
      return saysSomething ? { posted, results: payload } : { posted, noResponse: new AppError() };
    }
    console.warn(`Feed/Post was refused with code ${responseCode}: ${errorID} ${message} ${path}`);
    if (responseCode !== sessionRefused) return { posted, isRefused: true };
    // The server also says so of a record that it can't take. If the session has ended, this download fails, too.
    await this.serverChanges.download(
      session,
      session.apiLastUpdated,
      [posted[0].kind.channel],
      limits[by].download,
    );
    this.eventService.publish('syncError:updated', true);
    return { posted, noResponse: new AppError({ hideFromUser: true }), isRefused: true };
  }
}

/** What a record bears for this device alone. */
const notSent = {
  storedUnder: undefined,
  entered: undefined,
  formerVersions: undefined,
} satisfies AnyRecord;

/** The item that carries one record, without what only this device knows of it. */
export function buildPostRequestPayload({ kind, record }: ReferencedRecord): FeedPostPayload {
  const object = { ...record, ...notSent };
  delete object.updatedLocally;
  delete object.localId;
  delete object.localFarmId;
  return payload(kind, { name: kind.methodName!, object });
}

/** The server's copy of a record that it has taken; what was sent, should it give none; nothing when it refused. */
export function copyOf(ref: ReferencedRecord, answer?: FeedPostResult | null): AnyRecord | undefined {
  if (!answer?.successful) return undefined;
  const { objects, object } = answer.result ?? {};
  const copies = (objects ?? [object]) as (AnyRecord | null | undefined)[];
  return copies.find((copy) => copy && isCopyOf(ref, copy)) ?? ref.record;
}

/** Whether an answer of the server is about this record, as far as it says. */
export function isNamedBy(ref: ReferencedRecord, answer: FeedPostResult | null): boolean {
  const { object } = answer?.result ?? {};
  return !!object && isCopyOf(ref, object);
}

/** The server has made some records without an identity; their copies are known by its own number, if they had one. */
function isCopyOf({ kind, identity, record }: ReferencedRecord, copy: AnyRecord): boolean {
  const isNameless = !copy.externalGUID && !record.externalGUID;
  const isNumbered = isNameless && (!record.id || copy.id === record.id);
  const placed = isNumbered ? { ...copy, storedUnder: identity } : copy;
  return Object.keys(copy).length > 0 && kind.getExternalObjectId(placed) === identity;
}

/** The item that carries records of one kind together. */
export function buildBatchPayload(batch: readonly ReferencedRecord[]): FeedPostPayload {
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
