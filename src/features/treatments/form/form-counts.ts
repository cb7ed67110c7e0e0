/*
 * Names the analytics events of the treatment form, one set for adding and one for editing.
 */
import { type FormCounts } from '@/components/record-form/form-counts';

export const addCounts: FormCounts = {
  start: ['AddTreatmentStart', 'AddTreatmentStarted'],
  next: 'AddTreatmentNext',
  previous: 'AddTreatmentPrevious',
  save: ['AddTreatmentCompleted', 'AddTreatmentSave'],
  cancel: ['AddTreatmentDiseaseCancel', 'AddTreatmentTreatmentCancel'],
  screen: (step) => `AddTreatment_${step}`,
};

/**
 * Shares "AddTreatmentStarted" and "AddTreatmentCompleted" with `addCounts`, so those two names
 * count both kinds of form.
 */
export const editCounts: FormCounts = {
  start: ['EditTreatmentStart', 'AddTreatmentStarted'],
  next: 'EditTreatmentNext',
  previous: 'EditTreatmentPrevious',
  save: ['AddTreatmentCompleted', 'EditTreatmentSave'],
  cancel: ['EditAnimalTreatmentCancel', 'EditTreatmentCancel'],
  // With `isMove`, a screen gets the same name as when adding.
  screen: (step, isMove) => `${isMove ? 'AddTreatment' : 'EditTreatment'}_${step}`,
};
