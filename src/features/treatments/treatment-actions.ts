/*
 * Defines what a user can do to the treatment of a cow or a group: give a dose, complete, return
 * to vat, or record another outcome. The three changes combine shared options, a step built once
 * at load, and their own count names. Giving a dose can lead on to completion, while the outcome
 * entries just open a page.
 */
import { type RecordChange, type WayToPage } from '@/actions/record-action';
import { completion, nextDose, release } from '@/actions/treatment-steps';
import { wayTo } from '@/navigation/way-to';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { isAllDosesGiven } from '@/records/herd-treatments/doses';

import { getAnimalOrBirthId } from './cow';
import { treatments } from './treatments';

/** Cows of a group are treated alike: each action changes all of them, and the first one stands for the group. */
const ofTreatments = { of: treatments, ifRefused: 'drop' } as const;

export const completeTreatment: RecordChange<AnimalTreatment, 'ConfirmModalPage'> = {
  ...ofTreatments,
  ...completion(cowsText),
  counts: {
    asked: [
      'TreatmentUpdateStarted',
      'TreatmentCompleteStarted',
      ['TreatmentCompleteSingleAnimal', 'TreatmentCompleteMultiAnimal'],
    ],
    confirmed: [
      'TreatmentUpdate',
      'TreatmentComplete',
      ['TreatmentCompleteSingleAnimalUpdated', 'TreatmentCompleteMultiAnimalUpdated'],
    ],
    declined: [
      'TreatmentUpdateCancel',
      'TreatmentCompleteCancel',
      ['TreatmentCompleteSingleAnimalCancel', 'TreatmentCompleteMultiAnimalCancel'],
    ],
  },
};

export const giveDose: RecordChange<AnimalTreatment, 'UpsertDoseModalPage'> = {
  ...ofTreatments,
  ...nextDose(cowsText),
  // Decided per cow: with one of one dose given, completion follows; with one of three, nothing
  // does.
  next: (cow) => (isAllDosesGiven(cow) ? completeTreatment : undefined),
  counts: {
    asked: [
      'AddTreatmentDoseStarted',
      ['AddTreatmentDoseStartedSingleAnimal', 'AddTreatmentDoseStartedMultiAnimal'],
    ],
    confirmed: [
      'AddTreatmentDoseCompleted',
      ['AddTreatmentDoseCompletedSingleAnimal', 'AddTreatmentDoseCompletedMultiAnimal'],
    ],
    declined: [
      'CancelAddTreatmentDose',
      ['AddTreatmentDoseCancelSingleAnimal', 'AddTreatmentDoseCancelMultiAnimal'],
    ],
  },
};

/**
 * The three-titter question is for one cow with Mastitis, so a group of two is not asked.
 */
const released = release<AnimalTreatment>((group) => ({
  modalTitle: 'RETURN TO VAT',
  modalMessage: `Do you wish to return ${cowsText(group)} to the vat?`,
  confirmText: 'Return',
  cancelText: 'No, I want to continue withholding',
  showThreeTitter: group.length === 1 && group[0].disease.name === 'Mastitis',
}));
export const returnToVat: RecordChange<AnimalTreatment, 'ConfirmModalPage'> = {
  ...ofTreatments,
  label: () => 'Return to Vat',
  ...released,
  // Stands after the spread and so replaces the released step's own change, which must therefore
  // be called here.
  change(treatment, answer, now, dates) {
    released.change(treatment, answer, now, dates);
    // Written only when there is an answer, so a cow who was not asked about keeps her earlier
    // value.
    if (answer.isThreeTitter) treatment.threeTitter = answer.isThreeTitter;
  },
  counts: {
    asked: [
      'TreatmentUpdateStarted',
      'TreatmentRTV',
      ['TreatmentRTVSingleAnimalStarted', 'TreatmentRTVMultiAnimalStarted'],
    ],
    confirmed: [
      'TreatmentUpdate',
      'TreatmentRTVUpdated',
      ['TreatmentRTVSingleAnimalUpdated', 'TreatmentRTVMultiAnimalUpdated'],
    ],
    declined: [
      'TreatmentUpdateCancel',
      'TreatmentRTVCancel',
      ['TreatmentRTVSingleAnimalCancel', 'TreatmentRTVMultiAnimalCancel'],
    ],
  },
};

/** For a cow that doesn't return to the vat. */
export const recordOutcome: WayToPage<AnimalTreatment> = {
  label: () => 'Other Outcome',
  tone: 'secondary',
  // Passes on just the first treatment, so offer this for one cow at a time.
  opens: ([treatment]) => wayTo('ATRecordOutcomePage', { treatment }),
  counts: { asked: ['OtherOutcomeDetailButton'] },
};

export const recordOutcomeFromList: typeof recordOutcome = {
  ...recordOutcome,
  counts: { asked: ['OtherOutcomeListSwipe'] },
};

/**
 * Must stay a hoisted function declaration: the constants above hand it over while the module
 * loads, when a const down here would not be initialised yet.
 */
function cowsText(group: readonly AnimalTreatment[]): string {
  if (group.length === 1) return `Cow ${getAnimalOrBirthId(group[0])}`;
  // Five cows are named in full; seven cows 1 to 7 give "Cows: 1, 2, 3, 4, 5, ...".
  const named = group.slice(0, 5).map(getAnimalOrBirthId).join(', ');
  return `Cows: ${named}${group.length > 5 ? ', ...' : ''}`;
}
