import { sortedBy } from '@/core/lists/sorted-by';
import { type Message } from '@/core/texts/markup';
import { type NavigationService } from '@/navigation/navigation.service';
import { type AnyRecord } from '@/records/feed-object-base';
import { type RecordListName } from '@/records/record-lists';

/** What people call a record; whatever names the record shows the new name as soon as it has one. */
export interface Naming<T> {
  /** Where the names stand that are taken. */
  readonly among: RecordListName;
  /** A name is taken only by those that are like the record in this, too. */
  readonly within?: keyof T;
  taken(name: string): string;
  renaming(name: string): NameQuestion;
  readonly restorable?: Restorable<T>;
}

interface NameQuestion {
  modalMessage: Message;
  confirmText: string;
  cancelText: string;
}

/** Who enters a new record may mean one that people can't choose any more. It comes back as it was. */
export interface Restorable<T> {
  /** The lists that tell which these are. */
  readonly among: readonly RecordListName[];
  find(...lists: readonly (readonly AnyRecord[])[]): readonly T[];
  question(name: string): NameQuestion;
}

type Named = AnyRecord & { name?: string };

const plain = (value: unknown) =>
  String(value ?? '')
    .trim()
    .toLowerCase();

/** Whether people would take one for the other. */
export function areCalledAlike<T extends Named>(one: T, other: T, within?: keyof T): boolean {
  const fields = ['name', ...(within ? [within] : [])] as (keyof T)[];
  return fields.every((field) => plain(one[field]) === plain(other[field]));
}

/** A record may keep its own name, and take that of one which was removed. */
function isNameTaken<T extends Named>(record: T, others: readonly T[], within?: keyof T): boolean {
  return others.some(
    (other) =>
      other.active && other.externalGUID !== record.externalGUID && areCalledAlike(record, other, within),
  );
}

/** Says why a record can't be called so, or asks whether it shall be from now on. */
export async function confirmName<T extends Named>(
  record: T,
  before: T | undefined,
  others: readonly T[],
  { within, taken, renaming }: Naming<T>,
  navigationService: NavigationService,
): Promise<boolean> {
  const { name = '' } = record;
  const isNew = !before || !areCalledAlike(record, before, within);
  if (isNew && isNameTaken(record, others, within)) {
    const notice = { modalTitle: 'ALREADY EXISTS', modalMessage: taken(name), okText: 'OK' };
    await navigationService.openModal('OkModalPage', notice, 'danger');
    return false;
  }
  if (!before?.name || before.name === name) return true;
  const question = { modalTitle: 'UPDATE', ...renaming(name) };
  return !!(await navigationService.openModal('ConfirmModalPage', question, 'danger'));
}

/** Of those that were put away, the last one that is called like a new record, unless another has the name by now. */
export function findRestorable<T extends Named>(
  record: T,
  putAway: readonly T[],
  others: readonly T[],
  within?: keyof T,
): T | undefined {
  const away = new Set(putAway.map(({ externalGUID }) => externalGUID));
  const inUse = others.filter(({ externalGUID }) => !away.has(externalGUID));
  if (isNameTaken(record, inUse, within)) return undefined;
  const alike = putAway.filter(
    (one) => one.externalGUID !== record.externalGUID && areCalledAlike(record, one, within),
  );
  return sortedBy(alike, ({ lastUpdatedDate = 0 }) => [lastUpdatedDate]).at(-1);
}
