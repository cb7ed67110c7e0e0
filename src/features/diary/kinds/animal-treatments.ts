import { amount } from '@/core/texts/amount';
import { getAnimalOrBirthId, namesOfCows } from '@/features/treatments/cow';
import { getFormattedDiseaseName } from '@/features/treatments/texts';
import { treatments } from '@/features/treatments/treatments';
import { wayTo } from '@/navigation/way-to';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { getFormattedCompletedStatus, isAnimalTreatment } from '@/records/herd-treatments/outcomes';
import { getWithholdingReadyToReturnTreatments } from '@/records/herd-treatments/return-to-vat';
import {
  getTreatingDueTreatments,
  getTreatingToCompleteTreatments,
  getTreatingUpcomingTreatments,
} from '@/records/herd-treatments/stages';

import { type DiaryKind } from '../diary-kind';
import { eachAnimalOnce, withHalfOfDay } from '../todos';

export const animalTreatments: DiaryKind<AnimalTreatment> = {
  group: 'Animals',
  name: 'Animal Treatments',
  addPage: 'AddTreatmentPage',
  listPage: 'AnimalTreatmentsListPage',
  of: treatments,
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
      today: getTreatingDueTreatments,
      upcoming: getTreatingUpcomingTreatments,
      describe: (cows, _, now) =>
        eachAnimalOnce(
          withHalfOfDay(cows, now, namesOfCows),
          (count) => `${amount(count, 'Animal')} to be Treated`,
        ),
    },
    {
      order: 2,
      opens: wayTo('AnimalTreatmentsListPage', { openTab: 'Treating' }),
      today: getTreatingToCompleteTreatments,
      describe: (cows) =>
        eachAnimalOnce(namesOfCows(cows), (count) => `${amount(count, 'Animal')} to Complete Treatment`),
    },
    {
      order: 3,
      opens: wayTo('AnimalTreatmentsListPage', { openTab: 'Withholding' }),
      today: (cows, now, dates) => getWithholdingReadyToReturnTreatments(cows, dates, now),
      describe: (cows) =>
        eachAnimalOnce(namesOfCows(cows), (count) => `${amount(count, 'Animal')} to Return to Vat`),
    },
  ],
};
