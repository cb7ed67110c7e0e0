import { inject, Injectable } from '@angular/core';

import { ErrorService } from '@/core/errors/error.service';
import { EventService } from '@/core/events/event.service';
import { split } from '@/core/lists/split';
import { type AnyRecord } from '@/records/feed-object-base';
import { type Edit } from '@/records/merge/edit';
import { kindOf } from '@/records/record-lists';
import { type UserSession, UserSessionService } from '@/server/session/user-session.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { HttpService } from '@/server/transport/http.service';

import { loadFarmList } from './farm-list';
import { allQueued, isOrphan, type QueuedRecord, stateOf } from './queued-record';
import { type PostedRecord } from './record-changes';
import { type PostOutcome, RecordSender } from './record-sender';
import { type RecordRef } from './record-transaction';
import { RecordStore } from './record-store';
import { referencedLists } from './referenced-lists';

const maxBatchSize = 50;
/** After a request without an answer, also if the app was closed since. */
const carefulBatchSize = 10;

/** Sends queued records in batches, so that a long queue gets through on a weak line. */
@Injectable({ providedIn: 'root' })
export class QueueReplay {
  private readonly errorService = inject(ErrorService);
  private readonly eventService = inject(EventService);
  private readonly httpService = inject(HttpService);
  private readonly recordSender = inject(RecordSender);
  private readonly recordStore = inject(RecordStore);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly userSessionService = inject(UserSessionService);

  /** 0 until the first is sent. */
  private batchSize = 0;
  private sending: readonly RecordRef[] = [];

  /** Whether one of these records is in flight, which may take half a minute. */
  isSending(refs: readonly RecordRef[]): boolean {
    return refs.some(({ parentKey, identity }) =>
      this.sending.some((sent) => sent.parentKey === parentKey && sent.identity === identity),
    );
  }

  /** Whether these records name others that wait: the server might refuse them, as it doesn't know those yet. */
  async nameWaiting(edits: readonly (RecordRef & Edit)[]): Promise<boolean> {
    // Those of animals name none, and there are most of them: the queue isn't read for each.
    const isOfLand = (record: AnyRecord) =>
      Object.keys(record).some((field) => /^(paddock|product)/.test(field));
    if (!edits.some(({ record }) => isOfLand(record))) return false;
    const own = edits.map(({ identity }) => identity);
    const waiting = (await this.loadPostable()).filter(
      ({ kind, identity, queued }) =>
        referencedKinds.includes(kind) && stateOf(queued) !== 'refused' && !own.includes(identity),
    );
    return edits.some(({ record }) => namesOneOf(waiting, record));
  }

  /** Returns the queued records that can be sent: the user has no access to farms that aren't listed. */
  async loadPostable(): Promise<(RecordRef & { queued: QueuedRecord })[]> {
    const [postable, leftBehind] = await this.loadQueued();
    for (const farmId of new Set(leftBehind.map((ref) => ref.farmId))) {
      console.warn(
        `Queued records found for farmId: ${farmId} but current user has no access to this farm.  Ignoring`,
      );
    }
    return postable.sort((one, other) => rank(one) - rank(other));
  }

  /** Returns the queued records of other farms. They wait for somebody who has access to those. */
  async loadLeftBehind() {
    const [, leftBehind] = await this.loadQueued();
    return leftBehind;
  }

  private async loadQueued() {
    const farms = await loadFarmList(this.sessionStorageService);
    const queued = allQueued(await this.recordStore.loadQueuedRecords());
    const sendable = queued.filter((ref) => !isOrphan(ref));
    return split(sendable, ({ farmId }) => !!farms?.some(({ id }) => id === farmId));
  }

  /** Fails with an `AppError` unless the server has answered for all of them. What it refuses is told on its own. */
  async submit(): Promise<void> {
    const postable = await this.loadPostable();
    if (!postable.length) return;
    const session = await this.userSessionService.loadSession();
    if (!session) return this.errorService.reject('Queued records can only be sent for a signed-in user.');

    // An earlier request has got no answer.
    const isWeak = postable.some(({ queued }) => stateOf(queued) === 'posted');
    this.batchSize ||= isWeak ? carefulBatchSize : maxBatchSize;
    const outcomes: PostOutcome[] = [];
    for (const refs of newFirst(postable)) {
      while (refs.length && !isLineBroken(outcomes)) {
        const batch = refs.splice(0, this.batchSize);
        outcomes.push(...(await this.send(batch, session)));
      }
    }

    const unanswered = outcomes.filter((one) => one.noResponse);
    const noResponse = unanswered.at(-1)?.noResponse;
    // A record that never gets an answer would keep back others' treatments for good: so news are asked for all the same.
    if (isWeak && noResponse && !unanswered.some(({ lacksNews }) => lacksNews))
      this.httpService.clearRecentError();
    const isRefused = outcomes.some((one) => one.isRefused || one.results?.some(({ copy }) => !copy));
    if (isRefused || !noResponse) this.eventService.publish('syncError:updated', isRefused);
    if (noResponse) throw noResponse;
    if (outcomes.some(({ results, posted }) => results && results.length < posted.length)) {
      return this.errorService.reject('The server has not answered for all queued records.');
    }
  }

  /** If a request is refused because of one record, its halves are sent again, until only that record stays queued. */
  private async send(batch: readonly RecordRef[], session: UserSession): Promise<PostOutcome[]> {
    this.sending = batch;
    const outcome = await this.recordSender
      .postQueued(batch, session, 'queue')
      .finally(() => (this.sending = []));
    const { posted, results = [], noResponse, isRefused } = outcome;
    if (isRefused) {
      console.warn('One or more of the following API post requests failed:');
      for (const ref of posted) logPostError(ref);
      if (batch.length === 1) return [{ posted, isRefused }];
      const middle = Math.ceil(batch.length / 2);
      const first = await this.send(batch.slice(0, middle), session);
      return first.at(-1)?.noResponse
        ? first
        : [...first, ...(await this.send(batch.slice(middle), session))];
    }
    // On a weak line, only small requests get through.
    const size = noResponse ? Math.ceil(batch.length / 2) : this.batchSize * 2;
    this.batchSize = Math.min(size, maxBatchSize);
    for (const { posted, copy, error } of results) if (!copy) logPostError(posted, error);
    return [outcome];
  }
}

/** If the line has just brought news of these records, they may themselves be the reason why no answer came. */
function mayBeReason({ posted, lacksNews }: PostOutcome): boolean {
  return !lacksNews && posted.every(({ state }) => state === 'posted');
}

/** After a single record that may be the reason, the next request tells. */
function isLineBroken(outcomes: readonly PostOutcome[]): boolean {
  const last = outcomes.at(-1);
  if (!last?.noResponse) return false;
  return !!outcomes.at(-2)?.noResponse || last.posted.length > 1 || !mayBeReason(last);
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
function newFirst<T extends RecordRef & { queued: QueuedRecord }>(postable: readonly T[]): T[][] {
  const lost = postable.filter(({ queued }) => stateOf(queued) === 'posted');
  return split(postable, ({ queued }) => stateOf(queued) === 'new' && !namesOneOf(lost, queued.objectDetail));
}

function namesOneOf(others: readonly RecordRef[], record: AnyRecord): boolean {
  const text = JSON.stringify(record);
  return others.some(({ identity }) => text.includes(JSON.stringify(identity)));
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
