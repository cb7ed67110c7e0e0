import { type RecordChange } from '@/navigation/actions/record-action';
import { type AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';

import { cowName } from './cow';

type Removal<T extends AnimalTreatment | SickAndDiseasedRecord> = RecordChange<T, 'ConfirmModalPage'>;

export const removeTreatment: Removal<AnimalTreatment> = {
  ...removalFrom('Sick and Diseased Animals'),
  news: ([treatment]) => ['treatment:removed', treatment],
  counts: {
    asked: ['TreatmentRemovedStarted'],
    confirmed: ['TreatmentRemovedUpdated'],
    declined: ['TreatmentRemovedCancel'],
  },
};

export const removeSickAndDiseased: Removal<SickAndDiseasedRecord> = {
  ...removalFrom('Animal Treatments'),
  news: ([record]) => ['sickAndDiseased:removed', record],
  counts: {
    asked: ['SickAndDiseasedRemovedStarted'],
    confirmed: ['SickAndDiseasedRemovedUpdated'],
    declined: ['SickAndDiseasedRemovedCancel'],
  },
};

/** A sick animal that was treated stands in two lists with one record, and goes from both. */
function removalFrom(otherList: string) {
  return {
    kind: 'FEED_OBJECT_GENERIC_TREATMENT',
    saves: 'alone',
    label: () => 'REMOVE',
    tone: 'danger',
    appliesTo: () => true,
    asks: ([record]) => {
      const alsoFrom =
        record.outcome === 'Treatment Added' ? ` and it will also remove it from ${otherList}` : '';
      return [
        'ConfirmModalPage',
        {
          modalTitle: 'REMOVE',
          modalMessage: `This will remove the record completely for Cow ${cowName(record)}${alsoFrom}. Do you wish to continue?`,
          confirmText: 'Remove',
          cancelText: 'No, I want the record to remain',
        },
        'danger',
      ];
    },
    change: (record) => void (record.active = false),
  } satisfies Omit<Removal<AnimalTreatment | SickAndDiseasedRecord>, 'news'>;
}
