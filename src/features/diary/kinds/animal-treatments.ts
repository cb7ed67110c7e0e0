/*
 * Describes animal treatments for the menus, the timeline, the dial and the to-do list. The three
 * to-dos follow the course of a treatment: doses that are due, treatments to complete, and cows
 * that are ready to return to the vat. Each picks its records by stage and passes the cows' names
 * on to be counted.
 */
import { amount } from '@/core/texts/amount';
import { getAnimalOrBirthId, namesOfCows } from '@/features/treatments/cow';
import { getFormattedDiseaseName } from '@/features/treatments/texts';
import { treatments } from '@/features/treatments/treatments';
import { wayTo } from '@/navigation/way-to';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { getFormattedCompletedStatus, isAnimalTreatment } from '@/records/herd-treatments/outcomes';
import { inStage } from '@/records/herd-treatments/stages';

import { type DiaryKind } from '../diary-kind';
import { eachAnimalOnce, withHalfOfDay } from '../todos';

export const animalTreatments: DiaryKind<AnimalTreatment> = {
  group: 'Animals',
  name: 'Animal Treatments',
  addPage: 'AddTreatmentPage',
  listPage: 'AnimalTreatmentsListPage',
  of: treatments,
  // The list holds another kind of record as well, which would be counted and titled as treatments
  // without the filter.
  load: async (list) => (await list('animalTreatmentsOrSickAndDiseased')).filter(isAnimalTreatment),
  timeline: {
    title: (cow) => `${getFormattedDiseaseName(cow)}, ${getAnimalOrBirthId(cow)}`,
    status: getFormattedCompletedStatus,
  },
  withholds: true,
  dial: { order: 1, title: 'Animal Treatments' },
  todos: [
    {
      order: 1,
      opens: wayTo('AnimalTreatmentsListPage', { openTab: 'Treating' }),
      today: inStage('due now', 'due later today'),
      upcoming: inStage('upcoming'),
      // Unlike the to-dos below, this one needs the time and the return dates, to tell in which
      // half of the day a dose is due.
      describe: (cows, _, now, dates) =>
        eachAnimalOnce(
          withHalfOfDay(cows, now, dates, namesOfCows),
          (count) => `${amount(count, 'Animal')} to be Treated`,
        ),
    },
    {
      order: 2,
      opens: wayTo('AnimalTreatmentsListPage', { openTab: 'Treating' }),
      today: inStage('to complete'),
      // The count comes from `eachAnimalOnce` instead of `cows.length`, since two records can be
      // of the same cow.
      describe: (cows) =>
        eachAnimalOnce(namesOfCows(cows), (count) => `${amount(count, 'Animal')} to Complete Treatment`),
    },
    {
      order: 3,
      opens: wayTo('AnimalTreatmentsListPage', { openTab: 'Withholding' }),
      today: inStage('ready to return'),
      describe: (cows) =>
        eachAnimalOnce(namesOfCows(cows), (count) => `${amount(count, 'Animal')} to Return to Vat`),
    },
  ],
};
