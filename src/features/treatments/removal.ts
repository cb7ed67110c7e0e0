import { removal } from '@/actions/removal';
import { type AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';

import { getAnimalOrBirthId } from './cow';
import { sickAndDiseased, treatments } from './treatments';

export const removeTreatment = removal<AnimalTreatment>(
  {
    of: treatments,
    counts: {
      asked: ['TreatmentRemovedStarted'],
      confirmed: ['TreatmentRemovedUpdated'],
      declined: ['TreatmentRemovedCancel'],
    },
  },
  questionAbout('Sick and Diseased Animals'),
);

export const removeSickAndDiseased = removal<SickAndDiseasedRecord>(
  {
    of: sickAndDiseased,
    counts: {
      asked: ['SickAndDiseasedRemovedStarted'],
      confirmed: ['SickAndDiseasedRemovedUpdated'],
      declined: ['SickAndDiseasedRemovedCancel'],
    },
  },
  questionAbout('Animal Treatments'),
);

/** The record of a sick animal that was treated is in two lists, and is removed from both. */
function questionAbout(otherList: string) {
  return (record: AnimalTreatment | SickAndDiseasedRecord) => {
    const alsoFrom =
      record.outcome === 'Treatment Added' ? ` and it will also remove it from ${otherList}` : '';
    return {
      modalMessage: `This will remove the record completely for Cow ${getAnimalOrBirthId(record)}${alsoFrom}. Do you wish to continue?`,
      cancelText: 'No, I want the record to remain',
    };
  };
}
