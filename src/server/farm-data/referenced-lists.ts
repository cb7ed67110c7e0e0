import { type AnyRecord } from '@/records/feed-object-base';
import { type Edit, unchanged } from '@/records/merge/edit';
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

type Groups<T> = Readonly<Partial<Record<(typeof referencedLists)[number], readonly T[]>>>;
export type RecordGroups = Groups<AnyRecord>;
export type EditGroups = Groups<Edit>;

/** To send records only because others refer to them. Only of a cabinet entry that says something: its product is used. */
export function unchangedGroups(groups: RecordGroups): EditGroups {
  const entries = Object.entries(groups).map(([name, records]) => {
    const keepsDate = !name.endsWith('CabinetEntries');
    return [name, records.map((record) => ({ ...unchanged(record), keepsDate }))];
  });
  return Object.fromEntries(entries) as EditGroups;
}

export function isReferenced(name: RecordListName): boolean {
  return (referencedLists as readonly RecordListName[]).includes(name);
}
