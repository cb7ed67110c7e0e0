import type { FeedRecord } from '@/records/feed-object-base';
import type { DoseCourse } from '@/records/herd-treatments/herd-treatment';

import type { Question } from '@/navigation/modals';
import type { RecordChange } from './record-action';

/**
 * Takes a record out of every list: at once, or where there is a question, when the person has said so. Where it is
 * saved "together", it stays when the server refuses to let it go.
 */
export function removal<T extends FeedRecord>(
  about: Pick<RecordChange<T>, 'of' | 'counts'> &
    Partial<Pick<RecordChange<T>, 'saves' | 'appliesTo' | 'news'>>,
  question?: (record: T) => Pick<Question, 'modalMessage' | 'confirmText' | 'cancelText'>,
): RecordChange<T, 'ConfirmModalPage'> {
  return {
    saves: 'alone',
    // Nobody removes a dose that they haven't heard of.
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

function dosesOf({ treatmentDoses }: FeedRecord & Pick<DoseCourse, 'treatmentDoses'>): number {
  return treatmentDoses?.length ?? 0;
}
