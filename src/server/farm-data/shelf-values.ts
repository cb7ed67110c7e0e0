import { appConfig } from '@/core/configuration/app-config';
import { type FeedRecord } from '@/records/feed-object-base';
import { settledKey } from '@/records/key.service';

import { type RecordMap, type RecordShelf } from './record-step';

/** What a shelf is stored as: all its records, or the open ones, with a word about the settled ones beside them. */
export interface ShelfValue {
  readonly farmId: number;
  readonly settled?: { readonly feedVersion: number; readonly abridged: readonly FeedRecord[] };
  /** The map of the records stands under a name that differs from kind to kind. */
  readonly [localProperty: string]: unknown;
}

/** The keys of the values that together hold a shelf's records, each record in one of them. */
export function keysOf({ parentKey, definition }: RecordShelf): string[] {
  return definition.settling ? [parentKey, settledKey(parentKey)] : [parentKey];
}

/** All records of a shelf; nothing where none were ever stored. */
export function recordsIn(shelf: RecordShelf, values: readonly (ShelfValue | null)[]): RecordMap | undefined {
  const [own, settled] = values.map((value) => value?.[shelf.definition.localProperty] as RecordMap);
  return own && settled ? Object.assign(settled, own) : own;
}

/**
 * Those with which something is left to do, and what they depend on of the others; nothing where the value doesn't tell
 * them apart, or does so by rules that no longer hold.
 */
export function openRecordsIn(shelf: RecordShelf, value: ShelfValue | null): RecordMap | undefined {
  if (value?.settled?.feedVersion !== appConfig.appFeedVersion) return undefined;
  const open = { ...(value[shelf.definition.localProperty] as RecordMap) };
  for (const record of value.settled.abridged) open[shelf.definition.getExternalObjectId(record)] = record;
  return open;
}

/** What has to be stored for a shelf to hold these records, by its keys. */
export function valuesFor(shelf: RecordShelf, records: RecordMap): [key: string, value: ShelfValue][] {
  const { farmId, parentKey, definition } = shelf;
  const { localProperty, settling } = definition;
  if (!settling) return [[parentKey, { farmId, [localProperty]: records }]];

  const open: RecordMap = {};
  const settled: RecordMap = {};
  for (const identity of Object.keys(records)) {
    const record = records[identity];
    (record && settling.isSettled(record) ? settled : open)[identity] = record;
  }
  const abridged = settling.abridge(Object.values(settled));
  return [
    [
      parentKey,
      { farmId, [localProperty]: open, settled: { feedVersion: appConfig.appFeedVersion, abridged } },
    ],
    [settledKey(parentKey), { farmId, [localProperty]: settled }],
  ];
}
