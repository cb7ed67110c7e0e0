import type { RecordListName } from '@/records/record-lists';

import type { WayTo } from '@/navigation/way-to';

/** What all screens and actions of one kind of record have in common. */
export interface RecordScreens<T> {
  readonly listName: RecordListName;
  /** The page of a record. */
  detailPage(record: T): WayTo;
}
