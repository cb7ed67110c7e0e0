import { inject, linkedSignal, type Signal } from '@angular/core';

import { type Now } from '@/core/dates/time';
import { type RecordListName } from '@/records/record-lists';
import { FarmService } from '@/server/farm-data/farm.service';
import { type Live, live, type Loaded } from '@/server/farm-data/live';

import { type RecordTab } from './record-tabs';

/**
 * The tabs of a list with thousands of finished records. Those are shown in the last tab, which stays empty until it is
 * opened: only then they are read.
 */
export function liveTabs<const Names extends readonly RecordListName[], T>(
  lists: Names,
  tabsOf: (loaded: Loaded<Names>, now: Now) => RecordTab<T>[],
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
    const loading = lists.map((list) => (isAll ? farmService.load(list) : farmService.loadOpen(list)));
    return { isAll, loaded: (await Promise.all(loading)) as unknown as Loaded<Names> };
  };
  return live({ load, lists }, ({ isAll, loaded }, now) =>
    tabsOf(loaded, now).map((tab) => (isAll || tab.value !== lastTab ? tab : tab.emptied())),
  );
}
