import type { FeedRecord } from '@/records/feed-object-base';

import type { Question } from '../modals';
import type { RecordChange } from './record-action';

/**
 * Takes a record out of every list: at once, or where there is a question, when the person has said so. Where it is
 * saved "together", it stays when the server refuses to let it go.
 */
export function removal<T extends FeedRecord>(
  about: Pick<RecordChange<T>, 'of' | 'counts'> & Partial<Pick<RecordChange<T>, 'saves'>>,
  question?: (record: T) => Pick<Question, 'modalMessage' | 'confirmText' | 'cancelText'>,
): RecordChange<T, 'ConfirmModalPage'> {
  return {
    saves: 'alone',
    ...about,
    news: 'removed',
    label: () => 'REMOVE',
    tone: 'danger',
    appliesTo: () => true,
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
