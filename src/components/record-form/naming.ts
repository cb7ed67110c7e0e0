import { sortedBy } from '@/core/lists/sorted-by';
import { type Message } from '@/core/texts/markup';
import { type NavigationService } from '@/navigation/navigation.service';
import { type AnyRecord } from '@/records/feed-object-base';
import { type RecordListName } from '@/records/record-lists';

/** Records with a name that only one of them may have. A new name also shows in the records that refer to it. */
export interface Naming<T> {
  /** The list in which the name must be unique. */
  readonly among: RecordListName;
  /** The name is taken only if this field is the same, too. */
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

/** Removed records: if a new one has the name of one of these, that one can be brought back as it was. */
export interface Restorable<T> {
  /** The lists that `find` needs. */
  readonly among: readonly RecordListName[];
  find(...lists: readonly (readonly AnyRecord[])[]): readonly T[];
  question(name: string): NameQuestion;
}

type Named = AnyRecord & { name?: string };

const plain = (value: unknown) =>
  String(value ?? '')
    .trim()
    .toLowerCase();

/** Ignores upper case, and blanks around the names. */
export function areCalledAlike<T extends Named>(one: T, other: T, within?: keyof T): boolean {
  const fields = ['name', ...(within ? [within] : [])] as (keyof T)[];
  return fields.every((field) => plain(one[field]) === plain(other[field]));
}

/** False for the record's own name, and for that of a removed record. */
function isNameTaken<T extends Named>(record: T, others: readonly T[], within?: keyof T): boolean {
  return others.some(
    (other) =>
      other.active && other.externalGUID !== record.externalGUID && areCalledAlike(record, other, within),
  );
}

/** Returns false, after an alert, if the name is taken, or if the user doesn't want to rename the record after all. */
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

/** The removed record with the new one's name that was changed last. `undefined` if the name is in use again. */
export function findRestorable<T extends Named>(
  record: T,
  removed: readonly T[],
  others: readonly T[],
  within?: keyof T,
): T | undefined {
  const removedIds = new Set(removed.map(({ externalGUID }) => externalGUID));
  const inUse = others.filter(({ externalGUID }) => !removedIds.has(externalGUID));
  if (isNameTaken(record, inUse, within)) return undefined;
  const alike = removed.filter(
    (one) => one.externalGUID !== record.externalGUID && areCalledAlike(record, one, within),
  );
  return sortedBy(alike, ({ lastUpdatedDate = 0 }) => [lastUpdatedDate]).at(-1);
}
