import type { RecordListName } from '@/records/record-lists';

import type { WayTo } from '@/navigation/way-to';

/** The list and the page of one kind of record. */
export interface RecordScreens<T> {
  readonly listName: RecordListName;
  detailPage(record: T): WayTo;
}
