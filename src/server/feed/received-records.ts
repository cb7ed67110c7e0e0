import { type AnyRecord } from '@/records/feed-object-base';
import { mhcMonthKind } from '@/records/mhc-month-data';
import { type RecordKind } from '@/records/record-kind';
import { type RecordMap } from '@/server/farm-data/record-transaction';
import { isNewer } from '@/server/farm-data/record-versions';

/** Returns the records of each farm in the data of their channel, without farms whose records are missing. */
export function receivedRecords(kind: RecordKind, data: unknown): [farmId: number, records: RecordMap][] {
  return recordsByFarm(kind, data).flatMap(([farmId, received]) =>
    received ? [[Number(farmId), kind.methodName ? byIdentity(kind, received) : received]] : [],
  );
}

/** Whether the server names records without their data, or in a download of everything a farm without its records. */
export function leavesOutRecords(kind: RecordKind, data: unknown, isIncremental: boolean): boolean {
  return recordsByFarm(kind, data).some(([, received]) =>
    received ? Object.values<AnyRecord | null>(received).includes(null) : !isIncremental,
  );
}

function recordsByFarm(kind: RecordKind, data: unknown): [farmId: string, records: RecordMap | null][] {
  const farms = kind === mhcMonthKind ? (data as { farms?: object } | undefined)?.farms : data;
  return Object.entries(farms ?? {}).map(([farmId, farm]) => {
    const received: unknown = kind.apiProperty === null ? farm : farm?.[kind.apiProperty];
    return [farmId, readable(received)];
  });
}

/** What is neither a record nor a map of them is as good as null. */
function readable(received: unknown): RecordMap | null {
  if (typeof received !== 'object' || !received) return null;
  const records = received as Record<string, unknown>;
  for (const key in records) if (typeof records[key] !== 'object') records[key] = null;
  return records as RecordMap;
}

/** Maps each record to its identity. If the server has sent it under several keys, the latest version counts. */
function byIdentity({ getExternalObjectId }: RecordKind, received: RecordMap): RecordMap {
  const records: RecordMap = {};
  for (const key in received) {
    const record = received[key] as AnyRecord | undefined;
    const identity = record?.externalGUID ? getExternalObjectId(record) : key;
    if (!records[identity] || (record && isNewer(record, records[identity]))) records[identity] = record!;
  }
  return records;
}
