import { type AnyRecord } from '@/records/feed-object-base';
import { type RecordListName } from '@/records/record-lists';

/** Lists that other records refer to, in the order in which they are sent: a product before its cabinet entry. */
export const referencedLists = [
  'fertiliserProducts',
  'feedProducts',
  'agrichemicalProducts',
  'paddocks',
  'productCabinetEntries',
  'feedProductCabinetEntries',
  'agrichemicalProductCabinetEntries',
] as const satisfies readonly RecordListName[];

export type RecordGroups = Readonly<Partial<Record<(typeof referencedLists)[number], readonly AnyRecord[]>>>;

export function isReferenced(name: RecordListName): boolean {
  return (referencedLists as readonly RecordListName[]).includes(name);
}
