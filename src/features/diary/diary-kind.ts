import { type Injector } from '@angular/core';

import { type RecordScreens } from '@/actions/record-screens';
import { type Now } from '@/core/dates/time';
import { type PlainPage } from '@/navigation/page-names';
import { type WayTo } from '@/navigation/way-to';
import { type Imported } from '@/records/external-provider';
import { type AnyRecord } from '@/records/feed-object-base';
import { type ReturnDates } from '@/records/herd-treatments/return-to-vat';
import { type RecordListName, type RecordsNamed, type RecordsOf } from '@/records/record-lists';

/**
 * A row of the diary: all that it shows of one kind of record. The to-do list, timeline, dials and menus read these
 * rows; those in which a kind doesn't appear are left out. `DiaryKind` without parameters is any row.
 */
export interface DiaryKind<
  T extends Stamped = object,
  Others extends RecordListName = object extends T ? RecordListName : never,
> {
  /** Its group in the menus. */
  readonly group?: DiaryGroup;
  readonly name: string;
  /** If the menu of new records uses another name. */
  readonly nameOfNew?: string;
  /** The form for a new record. */
  readonly addPage?: PlainPage;
  readonly listPage?: PlainPage;

  /** The records' list and page. */
  readonly of?: RecordScreens<T>;
  /** If the records aren't simply those of `of.listName`. `service` injects a service. */
  load?(list: ReadList, service: Injector['get']): Promise<readonly T[]>;
  /** Other lists that its texts need, such as the paddocks that the records name. */
  readonly reads?: readonly Others[];
  readonly timeline?: TimelineRules<T, RecordsNamed<Others>>;
  readonly dial?: DialRules<T>;
  readonly todos?: readonly TodoRules<T, RecordsNamed<Others>>[];
  /** True if its records may withhold cows or mobs from the vat. */
  readonly withholds?: true;
}

/** A row with the farm's records. */
export interface LoadedRow {
  readonly row: DiaryKind;
  readonly records: readonly Stamped[];
  /** The other lists that the row `reads`. */
  readonly farm?: RecordsNamed<RecordListName>;
}

export type DiaryGroup = 'Animals' | 'Herd Treatments' | 'Land' | 'Structures';

/** Loads one of the farm's lists. A list that several rows ask for is loaded once. */
export type ReadList = <Name extends RecordListName>(name: Name) => Promise<RecordsOf<Name>>;

export interface TimelineRules<T, Farm = unknown> {
  title(record: T, farm: Farm): string;
  status?(record: T, now: Now, farm: Farm): string;
}

export type Stamped = Pick<AnyRecord, 'lastUpdatedDate' | 'lastUpdatedUser'> & Imported;

/** The round figure that links to the list. With `title`, it shows how many records were changed in the last days. */
export type DialRules<T> = { readonly order: number } & (
  { readonly title: string } | { show(records: readonly T[], now: Now): Omit<TimelineDial, 'opens'> }
);

/** A thing to do with records of one kind. */
export interface TodoRules<T, Farm = unknown> {
  /** The position in the to-do list, among those of all kinds. */
  readonly order: number;
  readonly opens: WayTo;
  /** Records that are due before the end of today, including late ones. */
  today(records: readonly T[], now: Now, dates: ReturnDates): readonly T[];
  /** Records that are due later. */
  upcoming?(records: readonly T[], now: Now, dates: ReturnDates): readonly T[];
  describe(due: readonly T[], farm: Farm, now: Now, dates: ReturnDates): TodoText;
}

export interface TodoText {
  readonly count: number;
  readonly title: string;
  readonly subtitle: string;
}

export interface TimelineDial {
  readonly title: string;
  /** "7", or "5/21" */
  readonly value: string;
  readonly tone: 'none' | 'begun' | 'done';
  readonly opens: PlainPage;
}
