import type { Topic } from '@/core/events/topics';
import type { DefinitionName } from '@/records/feed-definition.service';

import type { WayTo } from '../way-to';

/** What all screens and actions of one kind of record have in common. */
export interface Subject<T> {
  readonly kind: DefinitionName;
  /** What others hear of its records; those that were saved travel along. */
  readonly news: Partial<Record<'added' | 'updated' | 'removed', Topic>>;
  /** The page of a record. */
  shownOn(record: T): WayTo;
}

type Noun = Topic extends infer T ? (T extends `${infer N}:added` ? N : never) : never;

/** "treatment:added", "treatment:updated" and "treatment:removed" */
export function newsOf(noun: Noun): Subject<unknown>['news'] {
  return {
    added: `${noun}:added`,
    updated: `${noun}:updated`,
    removed: `${noun}:removed`,
  } as Subject<unknown>['news'];
}
