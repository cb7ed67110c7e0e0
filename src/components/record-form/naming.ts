import { type Message } from '@/core/texts/markup';
import { type NavigationService } from '@/navigation/navigation.service';
import { type FeedRecord } from '@/records/feed-object-base';
import { type RecordListName } from '@/records/record-lists';

/** What people call a record; whatever names the record shows the new name as soon as it has one. */
export interface Naming<T> {
  /** Where the names stand that are taken. */
  readonly among: RecordListName;
  /** A name is taken only by those that are like the record in this, too. */
  readonly within?: keyof T;
  taken(name: string): string;
  renaming(name: string): { modalMessage: Message; confirmText: string; cancelText: string };
}

type Named = FeedRecord & { name?: string };

/** A record may keep its own name, and take that of one which was removed. */
function isNameTaken<T extends Named>(record: T, others: readonly T[], within?: keyof T): boolean {
  const plain = (value: unknown) => String(value).trim().toLowerCase();
  const alike = ['name', ...(within ? [within] : [])] as (keyof T)[];
  return others.some(
    (other) =>
      other.active &&
      other.externalGUID !== record.externalGUID &&
      alike.every((field) => plain(other[field]) === plain(record[field])),
  );
}

/** Says why a record can't be called so, or asks whether it shall be from now on. */
export async function mayBeCalledSo<T extends Named>(
  record: T,
  before: string | undefined,
  others: readonly T[],
  { within, taken, renaming }: Naming<T>,
  navigationService: NavigationService,
): Promise<boolean> {
  const { name = '' } = record;
  if (isNameTaken(record, others, within)) {
    const notice = { modalTitle: 'ALREADY EXISTS', modalMessage: taken(name), okText: 'OK' };
    await navigationService.openModal('OkModalPage', notice, 'danger');
    return false;
  }
  if (!before || before === name) return true;
  const question = { modalTitle: 'UPDATE', ...renaming(name) };
  return !!(await navigationService.openModal('ConfirmModalPage', question, 'danger'));
}
