import type { RecordListName } from '@/records/record-lists';

import type { WayTo } from '@/navigation/way-to';

/** What all screens and actions of one kind of record have in common. */
export interface Subject<T> {
  readonly kind: RecordListName;
  /** The page of a record. */
  shownOn(record: T): WayTo;
}
