import type { AnyRecord } from '@/records/feed-object-base';

import type { Question } from '@/navigation/modals';
import type { RecordChange } from './record-action';

/**
 * Takes a record out of every list: at once, or after the question, if there is one. With `ifRefused: 'drop'` it stays
 * in the lists when the server refuses to remove it.
 */
export function removal<T extends AnyRecord>(
  about: Pick<RecordChange<T>, 'of' | 'counts'> & Partial<Pick<RecordChange<T>, 'ifRefused' | 'event'>>,
  question?: (record: T) => Pick<Question, 'modalMessage' | 'confirmText' | 'cancelText'>,
): RecordChange<T, 'ConfirmModalPage'> {
  return {
    ifRefused: 'keep',
    ...about,
    label: () => 'REMOVE',
    tone: 'danger',
    asks:
      question &&
      (([record]) => [
        'ConfirmModalPage',
        { modalTitle: 'REMOVE', confirmText: 'Remove', ...question(record) },
        'danger',
      ]),
    change: (record) => void (record.active = false),
  };
}
