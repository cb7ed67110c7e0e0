import { type AnyRecord } from '@/records/feed-object-base';
import { type MhcMonthData } from '@/records/mhc-month-data';
import { kindOf, type RecordListName, recordLists } from '@/records/record-lists';

import { type ServerRecord } from '../../dev-server/record-kinds.ts';
import { farmTime } from './farm-time';

const notedByServer = ['id', 'lastChanged', 'lastUpdatedDate', 'lastUpdatedUser', 'submittedUser'];

/** A new record like one that the farm has. */
export function recordLike(sample: ServerRecord, name: RecordListName): AnyRecord {
  const fields = JSON.parse(
    JSON.stringify(sample, (field, value) => (notedByServer.includes(field) ? undefined : value)),
  ) as AnyRecord;
  if (name !== 'mhcFarmData') return { ...fields, externalGUID: `new ${name}` };
  // Its page notes who has saved it and when.
  const mhcRecordPK = { ...(fields as MhcMonthData).mhcRecordPK, date: farmTime('2020-10-01') };
  return { ...fields, mhcRecordPK, lastUpdatedDate: Date.now(), lastUpdatedUser: 7 } as AnyRecord;
}

/** One list of each kind of record that phones save. */
export const savedLists = (Object.keys(recordLists) as RecordListName[]).filter(
  (name, index, names) =>
    kindOf(name).methodName && index === names.findIndex((other) => kindOf(other) === kindOf(name)),
);
