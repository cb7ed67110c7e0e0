import { effect, inject, linkedSignal, type Signal } from '@angular/core';

import { Clock } from '@/core/dates/clock';
import { type Now } from '@/core/dates/time';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type Page } from '@/navigation/pages/page';
import { identityOf } from '@/records/feed-object-base';
import { FarmService } from '@/server/farm-data/farm.service';
import { live } from '@/server/farm-data/live';
import { type RecordListName, type RecordsOf } from '@/server/farm-data/record-lists';

/** The records of a detail page, with what a view of them may depend on besides. */
export interface Followed<Records> {
  readonly records: Records;
  /** When they were read. */
  readonly now: Now;
  /** All of their kind that their farm has; nothing while it loads. */
  readonly farm?: Records;
}

/**
 * Keeps a detail page true to what is stored of the records that it was opened with, whatever farm is the current
 * one. The page closes when none of them is left.
 */
export function followRecords<Name extends RecordListName>(
  page: Page,
  list: Name,
  opened: () => RecordsOf<Name>,
): Signal<Followed<RecordsOf<Name>>> {
  const farmService = inject(FarmService);
  const stack = inject(NavigationStack);
  const now = inject(Clock).now();
  const source = {
    load: () => farmService.loadAllBeside(list, opened()[0]),
    lists: [list],
  };
  const stored = live(source, (records, now) => ({
    records: opened().flatMap((one) =>
      records.filter((record) => identityOf(record) === identityOf(one)),
    ) as RecordsOf<Name>,
    now,
    farm: records,
  }));
  effect(() => {
    if (stored()?.records.length === 0 && stack.currentPage() === page) void stack.pop();
  });
  return linkedSignal<Followed<RecordsOf<Name>> | undefined, Followed<RecordsOf<Name>>>({
    source: stored,
    computation: (latest, before) =>
      latest?.records.length ? latest : (before?.value ?? { records: opened(), now }),
  });
}
