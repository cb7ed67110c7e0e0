import { computed, effect, inject, linkedSignal, type Signal } from '@angular/core';

import { Clock } from '@/core/dates/clock';
import { type Now } from '@/core/dates/time';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type Page } from '@/navigation/pages/page';
import { type AnyRecord, identityOf } from '@/records/feed-object-base';
import { currentKey } from '@/records/merge/two-treatments';
import { kindOf, type RecordListName, type RecordsNamed, type RecordsOf } from '@/records/record-lists';
import { FarmService } from '@/server/farm-data/farm.service';
import { live } from '@/server/farm-data/live';

import { type RecordDetail, type ShownPage } from './record-detail.component';

/** The records of a detail page, and what else its view may depend on. */
export interface Followed<Own extends RecordListName, Others extends RecordListName = never> {
  readonly records: RecordsOf<Own>;
  /** The time at which they were read. */
  readonly now: Now;
  /**
   * Lists of the records' farm: their own, at least its open records, and the others that the page reads. `undefined`
   * while they load.
   */
  readonly farm?: RecordsNamed<Own | Others>;
}

/**
 * Keeps a detail page up to date with the stored records, also if another farm becomes the current one. The page closes
 * when none of them is left.
 *
 * `followRecords(this, 'fertiliserApplications', () => [this.fertiliser()], 'allPaddocks', 'fertiliserProducts')`
 */
export function followRecords<Own extends RecordListName, Others extends RecordListName = never>(
  page: Page,
  own: Own,
  initial: () => RecordsOf<Own>,
  ...others: Others[]
): Signal<Followed<Own, Others>> {
  const farmService = inject(FarmService);
  const stack = inject(NavigationStack);
  const now = inject(Clock).now();
  const lists = [own, ...others];
  const loadFarm = async () => {
    const loading = [
      farmService.loadOpen(own, initial()),
      ...others.map((list) => farmService.load(list, { ofFarm: kindOf(own).getFarmId(initial()[0]) })),
    ];
    const loaded = await Promise.all(loading);
    const farm: object = Object.fromEntries(lists.map((list, index) => [list, loaded[index]]));
    return farm as RecordsNamed<Own | Others>;
  };
  const stored = live({ load: loadFarm, lists }, (farm, now) => {
    const byKey = Object.fromEntries(farm[own].map((record) => [identityOf(record), record]));
    const records = initial().flatMap((one) => byKey[currentKey(identityOf(one), one, byKey)] ?? []);
    return { records: records as AnyRecord[] as RecordsOf<Own>, now, farm };
  });
  effect(() => {
    if (stored()?.records.length === 0 && stack.currentPage() === page) void stack.pop();
  });
  return linkedSignal<Followed<Own, Others> | undefined, Followed<Own, Others>>({
    source: stored,
    computation: (latest, before) =>
      latest?.records.length ? latest : (before?.value ?? { records: initial(), now }),
  });
}

/**
 * The contents of one record's page, from `describe`. Its `farm` is `undefined` while the other lists load.
 *
 * `shown = followRecord(this, 'allPaddockNotes', this.note, notePage, 'allPaddocks')`
 */
export function followRecord<
  Own extends RecordListName,
  Shown extends RecordDetail<RecordsOf<Own>[number]>,
  Others extends RecordListName = never,
>(
  page: Page,
  own: Own,
  initial: () => RecordsOf<Own>[number],
  describe: (record: RecordsOf<Own>[number], farm: RecordsNamed<Own | Others> | undefined, now: Now) => Shown,
  ...others: Others[]
): Signal<ShownPage<RecordsOf<Own>[number], Shown>> {
  const followed = followRecords(page, own, () => [initial()] as RecordsOf<Own>, ...others);
  return computed(() => {
    const { records, farm, now } = followed();
    return { records, ...describe(records[0], farm, now) };
  });
}
