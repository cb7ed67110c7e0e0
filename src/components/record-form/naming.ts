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

/**
 * Asks what has to be clear about a name. Returns false if it is taken, or if the user doesn't want to rename the record
 * after all. A new record may have the name of a removed one: if the user brings that back, it is returned.
 */
export async function confirmName<T extends Named>(
  record: T,
  before: T | undefined,
  { among, within, taken, renaming, restorable }: Naming<T>,
  load: (name: RecordListName) => Promise<readonly AnyRecord[]>,
  navigationService: NavigationService,
): Promise<T | boolean> {
  const { name = '', externalGUID } = record;
  const namesakesIn = (list: readonly AnyRecord[]) =>
    (list as readonly T[]).filter(
      (other) => other.externalGUID !== externalGUID && areCalledAlike(record, other, within),
    );
  const offered = before ? undefined : restorable;
  const removed = offered ? namesakesIn(offered.find(...(await Promise.all(offered.among.map(load))))) : [];
  const removedIds = removed.map((one) => one.externalGUID);
  const others = namesakesIn(await load(among)).filter((one) => !removedIds.includes(one.externalGUID));
  const isSame = before && areCalledAlike(record, before, within);
  if (!isSame && others.some(({ active }) => active)) {
    const notice = { modalTitle: 'ALREADY EXISTS', modalMessage: taken(name), okText: 'OK' };
    await navigationService.openModal('OkModalPage', notice, 'danger');
    return false;
  }
  const last = sortedBy(removed, ({ lastUpdatedDate = 0 }) => [lastUpdatedDate]).at(-1);
  if (last) {
    const question = { modalTitle: 'BRING BACK', ...offered!.question(last.name ?? '') };
    return (await navigationService.openModal('ConfirmModalPage', question)) ? last : !last.active;
  }
  if (!before?.name || before.name === name) return true;
  const question = { modalTitle: 'UPDATE', ...renaming(name) };
  return !!(await navigationService.openModal('ConfirmModalPage', question, 'danger'));
}
