import { type RecordScreens } from '@/actions/record-screens';
import { wayTo } from '@/navigation/way-to';
import { type AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { isAnimalTreatment } from '@/records/herd-treatments/outcomes';

export const treatments: RecordScreens<AnimalTreatment> = {
  listName: 'animalTreatments',
  detailPage: (treatment) => wayTo('TreatmentDetailPage', { treatment }),
};

/** Animals that were found sick lie among the treatments, for many a finding becomes one. */
export const sickAndDiseased: RecordScreens<SickAndDiseasedRecord> = {
  listName: treatments.listName,
  detailPage: (treatment) =>
    isAnimalTreatment(treatment)
      ? treatments.detailPage(treatment)
      : wayTo('SickAndDiseasedDetailPage', { treatment }),
};
