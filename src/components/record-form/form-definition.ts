import { type RecordChange } from '@/actions/record-action';
import { type RecordScreens } from '@/actions/record-screens';
import { type Now } from '@/core/dates/time';
import { type WayTo } from '@/navigation/way-to';
import { type AnyRecord } from '@/records/feed-object-base';

import { type Decision } from './changed-fields';
import { type Naming } from './naming';

/** How a kind of record is entered, in one record at a time. */
export interface FormDefinition<T extends AnyRecord, Asked extends keyof T = keyof T> {
  readonly of: RecordScreens<T>;
  create(farmId: number): T;
  /** What the form fills in; it leaves all else alone. */
  readonly fieldNames: readonly Asked[];
  readonly overwrites?: readonly Decision<T>[];
  /** What is already chosen when a new one is entered. */
  defaults?(now: Now): Partial<T>;
  /** What some answers make of others: one whose question has gone is taken back. */
  derive?(answers: Partial<T>): Partial<T>;
  /**
   * Puts answers on the record as it is stored by now, where that takes more than to fill in its fields. One that is
   * changed also comes as it was opened. An `AppError` stops the save.
   */
  apply?(record: NoInfer<T>, answers: Partial<NoInfer<T>>, now: Now, opened?: NoInfer<T>): void;
  /** For records that are known by a name of their own. */
  readonly naming?: Naming<T>;
  /** Puts the record in order before it is saved. */
  complete?(record: NoInfer<T>): void;
  /** What takes the place of the form after a new record, if not that record's own page; nothing only closes the form. */
  leadsTo?(record: T): WayTo | undefined;
  /** After an edit, the record's page stands right above the list, whatever had led there; else the form only closes. */
  readonly returnsAboveList?: boolean;
  readonly removal?: RecordChange<T>;
  /** As for actions. Default: `keep`. */
  readonly ifRefused?: RecordChange<T>['ifRefused'];
}
