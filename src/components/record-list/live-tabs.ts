import { inject, linkedSignal, type Signal } from '@angular/core';

import { type Now } from '@/core/dates/time';
import { FarmService } from '@/server/farm-data/farm.service';
import { type Live, live } from '@/server/farm-data/live';
import { loaderOf, type RecordListName, type RecordsOf } from '@/server/farm-data/record-lists';

import { type RecordTab } from './record-tabs';

/**
 * The tabs of a list that has thousands of records with which nothing is left to do. They stand under the last tab and
 * are only read when somebody opens it; until then it is empty.
 */
export function liveTabs<Name extends RecordListName, T>(
  list: Name,
  tabsOf: (records: RecordsOf<Name>, now: Now) => RecordTab<T>[],
  openTab: Signal<string | undefined>,
  lastTab: string,
): Live<RecordTab<T>[]> {
  const farmService = inject(FarmService);
  const looksBack = linkedSignal<boolean, boolean>({
    source: () => openTab() === lastTab,
    computation: (isLast, before) => isLast || !!before?.value,
  });
  const load = async () => {
    const isAll = looksBack();
    const records = isAll ? farmService[loaderOf(list)]() : farmService.loadOpen(list);
    return { isAll, records: (await records) as RecordsOf<Name> };
  };
  return live({ load, lists: [list] }, ({ isAll, records }, now) =>
    tabsOf(records, now).map((tab) => (isAll || tab.value !== lastTab ? tab : tab.emptied())),
  );
}
