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

const largestPortion = 50;

/** Sends what waits in portions, so that a long queue gets through on a weak line. */
@Injectable({ providedIn: 'root' })
export class QueueReplay {
  private readonly errorService = inject(ErrorService);
  private readonly eventService = inject(EventService);
  private readonly recordSender = inject(RecordSender);
  private readonly recordStore = inject(RecordStore);
  private readonly userSessionService = inject(UserSessionService);

  private portionSize = largestPortion;
  private sending: readonly RecordRef[] = [];

  /** Whether one of these records is on its way just now, which may take half a minute. */
  isSending(refs: readonly RecordRef[]): boolean {
    return refs.some(({ parentKey, identity }) =>
      this.sending.some((sent) => sent.parentKey === parentKey && sent.identity === identity),
    );
  }

  /** What would be sent now; `farms` are those that the user may see. */
  async loadPostable(farms: readonly FarmSummary[]): Promise<(RecordRef & { waiting: QueuedRecord })[]> {
    const listed = new Set(farms.map(({ id }) => id));
    const queue = await this.recordStore.loadQueuedRecords();
    for (const { farmId } of Object.values(queue)) {
      if (listed.has(farmId)) continue;
      console.warn(
        `Queued records found for farmId: ${farmId} but current user has no access to this farm.  Ignoring`,
      );
    }
    return allQueued(queue)
      .filter((ref) => listed.has(ref.farmId) && !isLocalOnlyOrphanedRecord(ref))
      .flatMap((ref) => {
        const kind = recordKinds.get(ref.waiting.objectType);
        return kind ? { ...ref, kind } : [];
      })
      .sort((one, other) => rank(one) - rank(other));
  }

  /** Fails with an `AppError` when the server couldn't be reached, or refused a whole request. */
  async submit(farms: readonly FarmSummary[]): Promise<void> {
    const waiting = await this.loadPostable(farms);
    if (!waiting.length) return;
    const session = await this.userSessionService.loadSession();
    if (!session) return this.errorService.reject('Queued records can only be sent for a signed-in user.');

    const outcomes: BatchOutcome[] = [];
    // What others can't have changed doesn't wait for news of them.
    for (const refs of split(waiting, (ref) => !mayBeShared(ref.waiting))) {
      while (refs.length && !outcomes.at(-1)?.unheard) {
        const portion = refs.splice(0, this.portionSize);
        outcomes.push(...(await this.sendAll(portion, session)));
      }
    }

    const unheard = outcomes.at(-1)?.unheard;
    const refused = outcomes.some((outcome) => outcome.refused);
    if (refused || !unheard) this.eventService.publish('syncError:updated', refused);
    if (unheard) throw unheard;
    if (outcomes.some((outcome) => outcome.refused === 'request')) {
      return this.errorService.reject('The server refused to take queued records.');
    }
  }

  /** A request that is refused because of one record is sent again in halves, until that record alone waits. */
  private async sendAll(portion: readonly RecordRef[], session: UserSession): Promise<BatchOutcome[]> {
    this.sending = portion;
    const outcome = await this.recordStore
      .inTurn(portion, () => this.send(portion, session))
      .finally(() => (this.sending = []));
    if (outcome.refused !== 'request' || portion.length === 1) return [outcome];
    const middle = Math.ceil(portion.length / 2);
    const first = await this.sendAll(portion.slice(0, middle), session);
    return first.at(-1)?.unheard
      ? first
      : [...first, ...(await this.sendAll(portion.slice(middle), session))];
  }

  private async send(portion: readonly RecordRef[], session: UserSession): Promise<BatchOutcome> {
    const {
      posted,
      results,
      noResponse: unheard,
      isRefused,
    } = await this.recordSender.post(
      session,
      await this.recordStore.beginPost(portion),
      (posted) => posted.map((ref) => buildPostRequestPayload(this.migrated(ref))),
      'queue',
    );
    if (isRefused) {
      console.warn('One or more of the following API post requests failed:');
      for (const ref of posted) logPostError(ref);
      return { refused: 'request' };
    }
    // On a weak line less gets through at a time.
    const size = unheard ? Math.ceil(this.portionSize / 2) : this.portionSize * 2;
    this.portionSize = Math.min(size, largestPortion);
    if (!results) return { unheard };
    const answered = answersTo(posted, results);
    for (const { posted: ref, result } of answered) if (!result.successful) logPostError(ref, result.error);
    await this.recordStore.applyResults(
      answered.map(({ posted, result }) => ({ posted, copy: copyOf(posted, result) })),
    );
    return { refused: answered.some(({ result }) => !result.successful) ? 'records' : undefined };
  }

  private migrated(ref: PostedRecord): PostedRecord {
    const { record, kind, farmId } = ref;
    return {
      ...ref,
      record: migrateObject(record, kind, farmId),
    };
  }
}

/** The kinds that others refer to go first. */
const order = referencedLists.map(kindOf);

function rank({ kind }: RecordRef): number {
  const rank = order.indexOf(kind);
  return rank < 0 ? order.length : rank;
}

interface BatchOutcome {
  readonly unheard?: AppError;
  readonly refused?: 'request' | 'records';
}

interface AnsweredRecord {
  readonly posted: PostedRecord;
  readonly result: FeedPostResult;
}

/**
 * Which answer belongs to which record. They come in the order of the request; if one of them names another record than
 * the one at its place, only those count that name a record. What the server says nothing of goes on waiting.
 */
function answersTo(
  posted: readonly PostedRecord[],
  results: readonly (FeedPostResult | null)[],
): AnsweredRecord[] {
  // Months of hygiene checks of several farms go by the same date.
  const named = results.map((result, index) =>
    [posted[index], ...posted].find((ref) => ref && isNamedBy(ref, result)),
  );
  const isMixedUp = named.some((ref, index) => ref && ref !== posted[index]);
  return results.flatMap((result, index) => {
    const ref = isMixedUp ? named[index] : posted[index];
    return result && ref ? { posted: ref, result } : [];
  });
}

/** One line that tells a record from others without showing all of it. */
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
