import type { AnalyticsEvent } from '@/core/analytics/analytics-names';
import type { Now } from '@/core/dates/time';
import type { Topic } from '@/core/events/topics';

import type { ModalName, Modals, Tone } from '@/navigation/modals';
import type { WayTo } from '@/navigation/way-to';
import type { RecordScreens } from './record-screens';

/**
 * What can be done with records: give a dose, return to the vat, remove … A subject describes each action once, as
 * an object that knows no service; the same object stands on a record's page, behind a row of a list and in the
 * diary, and `ActionRunner` runs it.
 */
export type RecordAction<T> = RecordChange<T> | WayToPage<T>;

interface Labelled<T> {
  label(records: readonly T[]): string;
  /** "danger" removes, "secondary" steps back even where nothing else stands beside it. */
  readonly tone?: Tone;
  /** Under which names analytics count its steps; of a pair, the second is for several records at once. */
  readonly counts?: Partial<
    Record<ActionStep, readonly (AnalyticsEvent | readonly [one: AnalyticsEvent, several: AnalyticsEvent])[]>
  >;
}

/** "changedByNo": a no that changes something was declined, too. */
export type ActionStep = 'asked' | 'declined' | 'confirmed' | 'changedByNo';

/** More has to be entered than a question can ask for. */
export interface WayToPage<T> extends Labelled<T> {
  opens(records: readonly T[], now: Now): WayTo;
}

export interface RecordChange<T, N extends ModalName = ModalName> extends Labelled<T> {
  readonly of: Pick<RecordScreens<T>, 'listName'>;
  /**
   * `drop`: what the server refuses is not stored. `keep`: it stays stored, and is sent again. Without a connection, both
   * are stored and sent later.
   */
  readonly ifRefused: 'drop' | 'keep';
  /**
   * Checked against the stored record just before the change. If false, the record is left alone and the user is told.
   * Omit it for actions that always apply, such as giving a dose.
   */
  appliesTo?(record: T, asked: T): boolean;
  /** Without a question, it is done at once. */
  asks?(records: readonly T[], now: Now): DialogCall<N>;
  /** Works on a copy of what storage holds now. */
  change(record: T, answer: Modals[N]['result'], now: Now): void;
  /** What a no changes, where the question `takesNo`. */
  decline?(record: T): void;
  /** What others hear of each record, besides that one of its kind was updated. */
  readonly event?: Extract<Topic, `${string}:removed`>;
  /** Where it holds only for those of several records that are like the first one. */
  isAlike?(record: T, first: T): boolean;
  /** What is to be asked next of a record that was saved; together of all for which there is something. */
  next?(saved: T): RecordChange<T> | undefined;
}

/** A modal page and what it takes. */
export type DialogCall<N extends ModalName = ModalName> = readonly [
  page: N,
  params: Modals[N]['params'],
  tone?: Tone,
];
