/*
 * Tells the diary how to load records of sick animals, word them on the timeline and count them in
 * a to-do. They are stored in one list together with the treatments, so loading has to separate
 * the two.
 */
import { amount } from '@/core/texts/amount';
import { getAnimalOrBirthId, namesOfCows } from '@/features/treatments/cow';
import { isSick } from '@/features/treatments/sick/fate';
import { sickAndDiseased } from '@/features/treatments/treatments';
import { wayTo } from '@/navigation/way-to';
import { type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { isAnimalTreatment } from '@/records/herd-treatments/outcomes';

import { type DiaryKind } from '../diary-kind';
import { eachAnimalOnce } from '../todos';

/** Without animals that are treated by now: they are among the treatments. */
export const sickAnimals: DiaryKind<SickAndDiseasedRecord> = {
  group: 'Animals',
  name: 'Observed Sick/Mortality',
  addPage: 'AddSickAndDiseasedPage',
  listPage: 'SickAndDiseasedListPage',
  of: sickAndDiseased,
  // The type guard lets the compiler treat what remains as sick animals, which the title, status
  // and to-do rely on.
  load: async (list) =>
    (await list('animalTreatmentsOrSickAndDiseased')).filter(
      (record): record is SickAndDiseasedRecord => !isAnimalTreatment(record),
    ),
  timeline: {
    title: (cow) => `Sick, ${getAnimalOrBirthId(cow)}`,
    // A detail that is missing or empty falls through: a cow that still counts as sick then reads
    // 'Observed', and one that does not shows her plain outcome.
    status: (cow) => cow.outcomeDetail || (isSick(cow) ? 'Observed' : cow.outcome),
  },
  dial: { order: 6, title: 'Sick/ Mortality' },
  todos: [
    {
      order: 4,
      opens: wayTo('SickAndDiseasedListPage', { openTab: 'Current' }),
      today: (cows) => cows.filter(isSick),
      describe: (cows) =>
        eachAnimalOnce(namesOfCows(cows), (count) => `${amount(count, 'Sick Animal')} Observed`),
    },
  ],
};
