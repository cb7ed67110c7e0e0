import type { AnalyticsEvent } from '@/core/analytics/analytics-names';
import type { Now } from '@/core/dates/time';
import type { Topic } from '@/core/events/topics';
import type { AnsweredDates, ReturnDates } from '@/records/herd-treatments/return-to-vat';

import type { ModalName, Modals, Tone } from '@/navigation/modals';
import type { WayTo } from '@/navigation/way-to';
import type { RecordScreens } from './record-screens';

/**
 * What can be done with records: give a dose, return to the vat, remove … Each action is described once, as an object
 * without services. A record's page, the rows of lists and the diary offer the same object, and `ActionRunner`
 * runs it.
 */
export type RecordAction<T> = RecordChange<T> | WayToPage<T>;

interface Labelled<T> {
  label(records: readonly T[]): string;
  /** The button's look: "danger" for removals, "secondary" for a plain button even if it is the only one. */
  readonly tone?: Tone;
  /** Analytics events. The second of a pair is for several records at once. */
  readonly counts?: Partial<
    Record<ActionStep, readonly (AnalyticsEvent | readonly [one: AnalyticsEvent, several: AnalyticsEvent])[]>
  >;
}

/** "changedByNo" is counted before "declined" if the "no" also changes the records. */
export type ActionStep = 'asked' | 'declined' | 'confirmed' | 'changedByNo';

/** An action that opens a page, for more than a dialog can ask. */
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
  /** The dialog to open first. Without one, the change is made at once. `dates` are those of all treatments of the farm. */
  asks?(records: readonly T[], now: Now, dates: ReturnDates): DialogCall<N>;
  /** Changes a copy of the record that was shown. An `AppError` tells the user what can't be done; the rest is saved. */
  change(record: T, answer: Modals[N]['result'], now: Now, dates: AnsweredDates): void;
  /** The change that a tapped "no" makes, if the question `takesNo`. */
  decline?(record: T): void;
  /** Published for each record, besides 'record:updated'. */
  readonly event?: Extract<Topic, `${string}:removed`>;
  /** Of several records, only those are changed that are like the first one. */
  isAlike?(record: T, first: T): boolean;
  /** The follow-up question about a saved record. It is asked once for all records that have one. */
  next?(saved: T): RecordChange<T> | undefined;
}

/** A modal page with its parameters. */
export type DialogCall<N extends ModalName = ModalName> = readonly [
  page: N,
  params: Modals[N]['params'],
  tone?: Tone,
];
