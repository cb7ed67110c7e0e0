import { inject, Injectable } from '@angular/core';

import { Turns } from '@/core/async/turns';
import type { FeedRecord } from '@/records/feed-object-base';
import type { FeedObjectDefinition } from '@/records/feed-object-definition';
import { FarmService } from '@/server/farm/farm.service';

import { SaveRunner } from './save-runner';

/** What a person can do with stored records: give a dose, return to the vat, remove … */
export interface RecordChange<T extends FeedRecord, Answer> {
  readonly definition: FeedObjectDefinition;
  /** Nothing means no. */
  ask(records: readonly T[]): Promise<Answer | undefined>;
  /** What the question was about: a record where this has changed since is left alone. */
  status(record: T): unknown;
  /** Changes a copy. */
  change(record: T, answer: Answer): void;
  /** Gives the records as they are stored now. */
  save(records: T[]): Promise<T[]>;
  /** Tells the screens what storage holds: the changed records, or after a failure the old ones. */
  tell(records: T[]): void;
}

/** Runs a change to its end, whatever becomes of the row or the page that it was started from. */
@Injectable({ providedIn: 'root' })
export class ChangeRunner {
  private readonly farmService = inject(FarmService);
  private readonly saveRunner = inject(SaveRunner);
  private readonly turns = new Turns();

  /** Completes with the records as they are stored now, or with nothing when none was changed. */
  async run<T extends FeedRecord, Answer>(
    action: RecordChange<T, Answer>,
    records: readonly T[],
  ): Promise<T[] | undefined> {
    const statuses = new Map(
      records.map((record) => [action.definition.getExternalObjectId(record), action.status(record)]),
    );
    const answer = await action.ask(records);
    if (answer === undefined) return undefined;
    const loadAgain = () => this.farmService.loadAgain(action.definition, records);

    return this.turns.take(async () => {
      const changed = (await loadAgain()).filter(
        (record) => statuses.get(action.definition.getExternalObjectId(record)) === action.status(record),
      );
      for (const record of changed) action.change(record, answer);
      const saved = changed.length
        ? await this.saveRunner.behindSpinner(() => action.save(changed))
        : undefined;
      action.tell(saved ?? (await loadAgain()));
      return saved;
    });
  }
}
