import { inject, Injectable } from '@angular/core';

import { type AppError } from '@/core/errors/app-error';
import { ErrorService } from '@/core/errors/error.service';
import { EventService } from '@/core/events/event.service';
import { split } from '@/core/lists/split';
import { migrateObject } from '@/records/data-migration';
import { type FarmSummary } from '@/records/farm-summary';
import { type FeedRecord } from '@/records/feed-object-base';
import { kindOf, recordKinds } from '@/records/record-lists';
import { type UserSession, UserSessionService } from '@/server/session/user-session.service';
import { HttpFailure } from '@/server/transport/http-transport';

import { everyWaiting, isLocalOnlyOrphanedRecord, mayBeShared, type QueuedRecord } from './queued-record';
import { buildPostRequestPayload, copyOf, RecordSender } from './record-sender';
import { type RecordPlace } from './record-step';
import { type PostedRecord } from './record-changes';
import { RecordStore } from './record-store';
import { sentFirst } from './sent-first';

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

  /** What would be sent now; `farms` are those that the user may see. */
  async loadPostable(farms: readonly FarmSummary[]): Promise<(RecordPlace & { waiting: QueuedRecord })[]> {
    const listed = new Set(farms.map(({ id }) => id));
    const queue = await this.recordStore.loadQueuedRecords();
    for (const { farmId } of Object.values(queue)) {
      if (listed.has(farmId)) continue;
      console.warn(
        `Queued records found for farmId: ${farmId} but current user has no access to this farm.  Ignoring`,
      );
    }
    return everyWaiting(queue)
      .filter((place) => listed.has(place.farmId) && !isLocalOnlyOrphanedRecord(place))
      .flatMap((place) => {
        const kind = recordKinds.get(place.waiting.objectType);
        return kind ? { ...place, kind } : [];
      })
      .sort((one, other) => rank(one) - rank(other));
  }

  /** Fails with an `AppError` when the server couldn't be reached, or refused a whole portion. */
  async submit(farms: readonly FarmSummary[]): Promise<void> {
    const waiting = await this.loadPostable(farms);
    if (!waiting.length) return;
    const session = await this.userSessionService.loadSession();
    if (!session) return this.errorService.reject('Queued records can only be sent for a signed-in user.');

    const size = this.portionSize;
    const outcomes: PortionOutcome[] = [];
    // What others can't have changed doesn't wait for news of them.
    for (const places of split(waiting, (place) => !mayBeShared(place.waiting))) {
      for (let start = 0; start < places.length && !outcomes.at(-1)?.unheard; start += size) {
        const portion = places.slice(start, start + size);
        outcomes.push(await this.recordStore.inTurn(portion, () => this.send(portion, session)));
      }
    }

    const unheard = outcomes.at(-1)?.unheard;
    const timedOut = unheard?.httpError instanceof HttpFailure && unheard.httpError.kind === 'timed out';
    this.portionSize = timedOut ? Math.ceil(size / 2) : unheard ? size : largestPortion;

    const refused = outcomes.some((outcome) => outcome.refused);
    if (refused || !unheard) this.eventService.publish('syncError:updated', refused);
    if (unheard) throw unheard;
    if (outcomes.some((outcome) => outcome.refused === 'portion')) {
      return this.errorService.reject('The server refused to take queued records.');
    }
  }

  private async send(portion: readonly RecordPlace[], session: UserSession): Promise<PortionOutcome> {
    const { posted, results, unheard } = await this.recordSender.post(
      session,
      await this.recordStore.beginPost(portion),
      (posted) => posted.map((place) => buildPostRequestPayload(this.migrated(place))),
      'queue',
    );
    if (unheard) return { unheard };
    if (!results) {
      console.warn('One or more of the following API post requests failed:');
      for (const place of posted) logPostError(place);
      return { refused: 'portion' };
    }
    // What the server says nothing of goes on waiting.
    const answered = posted.flatMap((place, index) => {
      const result = results[index];
      return result ? { posted: place, result } : [];
    });
    for (const { posted: place, result } of answered)
      if (!result.successful) logPostError(place, result.error);
    await this.recordStore.applyResults(
      answered.map(({ posted, result }) => ({ posted, copy: copyOf(posted, result) })),
    );
    return { refused: answered.some(({ result }) => !result.successful) ? 'records' : undefined };
  }

  private migrated(place: PostedRecord): PostedRecord {
    const { record, kind, farmId } = place;
    return {
      ...place,
      record: migrateObject(record, kind, farmId),
    };
  }
}

/** The kinds that others refer to go first. */
const order = sentFirst.map(kindOf);

function rank({ kind }: RecordPlace): number {
  const rank = order.indexOf(kind);
  return rank < 0 ? order.length : rank;
}

interface PortionOutcome {
  readonly unheard?: AppError;
  readonly refused?: 'portion' | 'records';
}

/** One line that tells a record from others without showing all of it. */
function logPostError({ kind, parentKey, identity, record }: PostedRecord, error?: string) {
  const { id, externalGUID, animalKestrow, mobName, location, drug } = record as FeedRecord & {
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
