import { type WayToPage } from '@/actions/record-action';
import { wayTo } from '@/navigation/way-to';
import { AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';

/** Nothing is stored until the treatment is saved. */
export const addTreatment: WayToPage<SickAndDiseasedRecord> = {
  label: () => 'Add Treatment',
  opens: ([record], { today }) =>
    wayTo('AddTreatmentPage', {
      treatment: AnimalTreatment.fromSickAndDiseased(record, today),
      finding: record,
    }),
  counts: { asked: ['SickAndDiseasedAddTreatmentAnimal'] },
};

export const recordFate: WayToPage<SickAndDiseasedRecord> = {
  label: () => 'Record Outcome',
  tone: 'secondary',
  opens: ([treatment]) => wayTo('SadRecordOutcomePage', { treatment }),
  counts: { asked: ['RecordOutcomeDetailButton'] },
};

export const recordFateFromList: typeof recordFate = {
  ...recordFate,
  counts: { asked: ['RecordOutcomeListSwipe'] },
};
