import { inject, Injectable } from '@angular/core';

import { type AppError } from '@/core/errors/app-error';
import { ErrorService } from '@/core/errors/error.service';
import { EventService } from '@/core/events/event.service';
import { split } from '@/core/lists/split';
import { migrateObject } from '@/records/data-migration';
import { type FarmSummary } from '@/records/farm-summary';
import { type AnyRecord } from '@/records/feed-object-base';
import { kindOf, recordKinds } from '@/records/record-lists';
import { type UserSession, UserSessionService } from '@/server/session/user-session.service';
import { type FeedPostResult } from '@/server/transport/server-messages';

import { allQueued, isLocalOnlyOrphanedRecord, mayBeShared, type QueuedRecord } from './queued-record';
import { buildPostRequestPayload, copyOf, isNamedBy, RecordSender } from './record-sender';
import { type RecordRef } from './record-transaction';
import { type PostedRecord } from './record-changes';
import { RecordStore } from './record-store';
import { referencedLists } from './referenced-lists';

const maxBatchSize = 50;

/** Sends queued records in batches, so that a long queue gets through on a weak line. */
@Injectable({ providedIn: 'root' })
export class QueueReplay {
  private readonly errorService = inject(ErrorService);
  private readonly eventService = inject(EventService);
  private readonly recordSender = inject(RecordSender);
  private readonly recordStore = inject(RecordStore);
  private readonly userSessionService = inject(UserSessionService);

  private batchSize = maxBatchSize;
  private sending: readonly RecordRef[] = [];

  /** Whether one of these records is in flight, which may take half a minute. */
  isSending(refs: readonly RecordRef[]): boolean {
    return refs.some(({ parentKey, identity }) =>
      this.sending.some((sent) => sent.parentKey === parentKey && sent.identity === identity),
    );
  }

  /** Returns the queued records that can be sent. Only those of `farms`: the user has no access to others. */
  async loadPostable(farms: readonly FarmSummary[]): Promise<(RecordRef & { queued: QueuedRecord })[]> {
    const [postable, leftBehind] = await this.loadQueued(farms);
    for (const farmId of new Set(leftBehind.map((ref) => ref.farmId))) {
      console.warn(
        `Queued records found for farmId: ${farmId} but current user has no access to this farm.  Ignoring`,
      );
    }
    return postable
      .flatMap((ref) => {
        const kind = recordKinds.get(ref.queued.objectType);
        return kind ? { ...ref, kind } : [];
      })
      .sort((one, other) => rank(one) - rank(other));
  }

  /** Returns the queued records of other farms. They wait for somebody who has access to those. */
  async loadLeftBehind(farms: readonly FarmSummary[]) {
    const [, leftBehind] = await this.loadQueued(farms);
    return leftBehind;
  }

  private async loadQueued(farms: readonly FarmSummary[]) {
    const queued = allQueued(await this.recordStore.loadQueuedRecords());
    const sendable = queued.filter((ref) => !isLocalOnlyOrphanedRecord(ref));
    return split(sendable, ({ farmId }) => farms.some(({ id }) => id === farmId));
  }

  /** Fails with an `AppError` unless the server has answered for all of them. What it refuses is told on its own. */
  async submit(farms: readonly FarmSummary[]): Promise<void> {
    const postable = await this.loadPostable(farms);
    if (!postable.length) return;
    const session = await this.userSessionService.loadSession();
    if (!session) return this.errorService.reject('Queued records can only be sent for a signed-in user.');

    const outcomes: BatchOutcome[] = [];
    for (const refs of inTurn(postable)) {
      while (refs.length && !outcomes.at(-1)?.noResponse) {
        const batch = refs.splice(0, this.batchSize);
        outcomes.push(...(await this.sendAll(batch, session)));
      }
    }

    const noResponse = outcomes.at(-1)?.noResponse;
    const refused = outcomes.some((outcome) => outcome.refused);
    if (refused || !noResponse) this.eventService.publish('syncError:updated', refused);
    if (noResponse) throw noResponse;
    if (outcomes.some(({ isPartial }) => isPartial)) {
      return this.errorService.reject('The server has not answered for all queued records.');
    }
  }

  /** If a request is refused because of one record, its halves are sent again, until only that record stays queued. */
  private async sendAll(batch: readonly RecordRef[], session: UserSession): Promise<BatchOutcome[]> {
    this.sending = batch;
    const outcome = await this.recordStore
      .inTurn(batch, () => this.send(batch, session))
      .finally(() => (this.sending = []));
    if (outcome.refused !== 'request' || batch.length === 1) return [outcome];
    const middle = Math.ceil(batch.length / 2);
    const first = await this.sendAll(batch.slice(0, middle), session);
    return first.at(-1)?.noResponse
      ? first
      : [...first, ...(await this.sendAll(batch.slice(middle), session))];
  }

  private async send(batch: readonly RecordRef[], session: UserSession): Promise<BatchOutcome> {
    const { posted, results, noResponse, isRefused } = await this.recordSender.post(
      session,
      await this.recordStore.beginPost(batch),
      (posted) => posted.map((ref) => buildPostRequestPayload(this.migrated(ref))),
      'queue',
    );
    if (isRefused) {
      console.warn('One or more of the following API post requests failed:');
      for (const ref of posted) logPostError(ref);
      return { refused: 'request' };
    }
    // On a weak line, only small requests get through.
    const size = noResponse ? Math.ceil(this.batchSize / 2) : this.batchSize * 2;
    this.batchSize = Math.min(size, maxBatchSize);
    if (!results) return { noResponse };
    const matched = matchResults(posted, results);
    for (const { posted: ref, result } of matched) if (!result.successful) logPostError(ref, result.error);
    await this.recordStore.applyResults(
      matched.map(({ posted, result }) => ({ posted, copy: copyOf(posted, result) })),
    );
    return {
      refused: matched.some(({ result }) => !result.successful) ? 'records' : undefined,
      isPartial: matched.length < posted.length,
    };
  }

  private migrated(ref: PostedRecord): PostedRecord {
    const { record, kind, farmId } = ref;
    return {
      ...ref,
      record: migrateObject(record, kind, farmId),
    };
  }
}

/** Kinds that other records refer to are sent before those. */
const referencedKinds = referencedLists.map(kindOf);

function rank({ kind }: RecordRef): number {
  const index = referencedKinds.indexOf(kind);
  return index < 0 ? referencedKinds.length : index;
}

/**
 * New records go first: for the others, `RecordSender` has to download changes, which may fail. But what names a product whose
 * request was lost follows that, since the server may not have it.
 */
function inTurn<T extends RecordRef & { queued: QueuedRecord }>(postable: readonly T[]): T[][] {
  const lost = postable.filter(({ queued }) => queued.isUnanswered && !queued.objectDetail.lastChanged);
  return split(postable, ({ queued }) => {
    const text = JSON.stringify(queued.objectDetail);
    return !mayBeShared(queued) && !lost.some(({ identity }) => text.includes(JSON.stringify(identity)));
  });
}

interface BatchOutcome {
  readonly noResponse?: AppError;
  readonly refused?: 'request' | 'records';
  /** The server has said nothing of some records. */
  readonly isPartial?: boolean;
}

/**
 * Finds the record of each result. Results should come in the order of the request. If one of them names a record at
 * another index, only results that name a record are used, and the other records stay queued.
 */
function matchResults(
  posted: readonly PostedRecord[],
  results: readonly (FeedPostResult | null)[],
): { posted: PostedRecord; result: FeedPostResult }[] {
  // The record at the same index first: months of hygiene checks have the same identity on several farms.
  const named = results.map((result, index) =>
    [posted[index], ...posted].find((ref) => ref && isNamedBy(ref, result)),
  );
  const isReordered = named.some((ref, index) => ref && ref !== posted[index]);
  return results.flatMap((result, index) => {
    const ref = isReordered ? named[index] : posted[index];
    return result && ref ? { posted: ref, result } : [];
  });
}

/** Logs only what identifies the record. */
function logPostError({ kind, parentKey, identity, record }: PostedRecord, error?: string) {
  const { id, externalGUID, animalKestrow, mobName, location, drug } = record as AnyRecord & {
    animalKestrow?: { animal?: object };
    mobName?: string;
    location?: string;
    drug?: { name?: string };
  };
  const details = {
    id,
    externalGUID,
    parentKey,
    identity,
    animal: animalKestrow?.animal,
    mobName,
    location,
    drug: drug?.name,
  };
  console.warn(`Feed/Post ${kind.methodName} failed: ${error} ${JSON.stringify(details)}`);
}
