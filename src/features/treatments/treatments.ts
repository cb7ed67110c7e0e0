import { type Subject } from '@/actions/subject';
import { wayTo } from '@/navigation/way-to';
import { type AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { isAnimalTreatment } from '@/records/herd-treatments/outcomes';

export const treatments: Subject<AnimalTreatment> = {
  kind: 'animalTreatments',
  shownOn: (treatment) => wayTo('TreatmentDetailPage', { treatment }),
};

/** Animals that were found sick lie among the treatments, for many a finding becomes one. */
export const sickAndDiseased: Subject<SickAndDiseasedRecord> = {
  kind: treatments.kind,
  shownOn: (treatment) =>
    isAnimalTreatment(treatment)
      ? treatments.shownOn(treatment)
      : wayTo('SickAndDiseasedDetailPage', { treatment }),
};
