import { type AnyRecord } from '@/records/feed-object-base';
import { type RecordListName } from '@/records/record-lists';

/** What other records refer to, in the order in which it is sent: a product before its place in the cabinet. */
export const sentFirst = [
  'fertiliserProducts',
  'feedProducts',
  'agrichemicalProducts',
  'paddocks',
  'productCabinetEntries',
  'feedProductCabinetEntries',
  'agrichemicalProductCabinetEntries',
] as const satisfies readonly RecordListName[];

export type RecordGroups = Readonly<Partial<Record<(typeof sentFirst)[number], readonly AnyRecord[]>>>;

export function isSentFirst(name: RecordListName): boolean {
  return (sentFirst as readonly RecordListName[]).includes(name);
}
