import { type RecordScreens } from '@/actions/record-screens';
import { wayTo } from '@/navigation/way-to';
import { type AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { isAnimalTreatment } from '@/records/herd-treatments/outcomes';

export const treatments: RecordScreens<AnimalTreatment> = {
  listName: 'animalTreatments',
  detailPage: (treatment) => wayTo('TreatmentDetailPage', { treatment }),
};

/** Stored in the same collection as treatments, since a sick animal's record may become one. */
export const sickAndDiseased: RecordScreens<SickAndDiseasedRecord> = {
  listName: treatments.listName,
  detailPage: (treatment) =>
    isAnimalTreatment(treatment)
      ? treatments.detailPage(treatment)
      : wayTo('SickAndDiseasedDetailPage', { treatment }),
};
