import { type Injector } from '@angular/core';

import { type RecordScreens } from '@/actions/record-screens';
import { type Now } from '@/core/dates/time';
import { type PlainPage } from '@/navigation/page-names';
import { type WayTo } from '@/navigation/way-to';
import { type Imported } from '@/records/external-provider';
import { type AnyRecord } from '@/records/feed-object-base';
import { type ReturnDates } from '@/features/herd-treatments/return-to-vat';
import { type RecordListName, type RecordsNamed, type RecordsOf } from '@/records/record-lists';

/**
 * What the diary knows of one kind of record. Its to-do list, timeline, dials and menus all read these rows; a kind
 * leaves out the views in which it has no place. `DiaryKind` alone is any of them.
 */
export interface DiaryKind<
  T extends Stamped = object,
  Others extends RecordListName = object extends T ? RecordListName : never,
> {
  /** Its part of the menus. */
  readonly group?: DiaryGroup;
  readonly name: string;
  /** Where the chooser of new records calls it something else. */
  readonly nameOfNew?: string;
  /** Where a new one is entered. */
  readonly addPage?: PlainPage;
  readonly listPage?: PlainPage;

  /** Its records, and the page of each. */
  readonly of?: RecordScreens<T>;
  /** Where they aren't simply those of the current farm. `service` is for what only a service can put together. */
  load?(list: ReadList, service: Injector['get']): Promise<readonly T[]>;
  /** What else of the farm its texts read, such as the paddocks that its records name. */
  readonly reads?: readonly Others[];
  readonly timeline?: TimelineRules<T, RecordsNamed<Others>>;
  readonly dial?: DialRules<T>;
  readonly todos?: readonly TodoRules<T, RecordsNamed<Others>>[];
  /** Its records may keep cows and mobs out of the vat. */
  readonly withholds?: true;
}

/** A kind and what the farm has of it. */
export interface LoadedKind {
  readonly kind: DiaryKind;
  readonly records: readonly Stamped[];
  /** The other lists that it `reads`. */
  readonly farm?: RecordsNamed<RecordListName>;
}

export type DiaryGroup = 'Animals' | 'Herd Treatments' | 'Land' | 'Structures';

/** Reads one of the farm's lists. Several kinds may ask for the same: it is read once. */
export type ReadList = <Name extends RecordListName>(name: Name) => Promise<RecordsOf<Name>>;

export interface TimelineRules<T, Farm = unknown> {
  title(record: T, farm: Farm): string;
  status?(record: T, now: Now): string;
}

/** Tells who changed it last, and when. */
export type Stamped = Pick<AnyRecord, 'lastUpdatedDate' | 'lastUpdatedUser'> & Imported;

/** The round figure that leads to the list: how many records have changed lately, unless the kind counts otherwise. */
export type DialRules<T> = { readonly place: number } & (
  { readonly title: string } | { show(records: readonly T[], now: Now): Omit<TimelineDial, 'opens'> }
);

/** One thing that is to be done with records of a kind. */
export interface TodoRules<T, Farm = unknown> {
  /** From the top of the to-do list, counted over all kinds. */
  readonly place: number;
  readonly opens: WayTo;
  /** What has to be done before this day ends, late or not. */
  today(records: readonly T[], now: Now, dates: ReturnDates): readonly T[];
  /** What can wait. */
  upcoming?(records: readonly T[], now: Now): readonly T[];
  describe(due: readonly T[], farm: Farm, now: Now): TodoText;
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
