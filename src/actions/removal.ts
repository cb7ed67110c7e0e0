import type { AnyRecord } from '@/records/feed-object-base';
import type { DoseCourse } from '@/records/herd-treatments/herd-treatment';

import type { Question } from '@/navigation/modals';
import type { RecordChange } from './record-action';

/**
 * Takes a record out of every list: at once, or after the question, if there is one. With `ifRefused: 'drop'` it stays
 * in the lists when the server refuses to remove it.
 */
export function removal<T extends AnyRecord>(
  about: Pick<RecordChange<T>, 'of' | 'counts'> &
    Partial<Pick<RecordChange<T>, 'ifRefused' | 'appliesTo' | 'event'>>,
  question?: (record: T) => Pick<Question, 'modalMessage' | 'confirmText' | 'cancelText'>,
): RecordChange<T, 'ConfirmModalPage'> {
  return {
    ifRefused: 'keep',
    // Not if a dose was added elsewhere since the question was asked.
    appliesTo: (record, asked) => dosesOf(record) <= dosesOf(asked),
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

function dosesOf({ treatmentDoses }: AnyRecord & Pick<DoseCourse, 'treatmentDoses'>): number {
  return treatmentDoses?.length ?? 0;
}
