import { sortedBy } from '@/core/lists/sorted-by';
import { amount } from '@/core/texts/amount';
import { cowName, cowOrder } from '@/features/treatments/cow';
import { isClear, returnDates } from '@/features/treatments/return-to-vat';
import { diseaseText } from '@/features/treatments/texts';
import { type AnimalTreatment, isAnimalTreatment } from '@/records/animal-treatment';
import { endText } from '@/records/herd-treatments/outcomes';
import { isDueToday, isTreating, isWithholding } from '@/records/herd-treatments/stages';

import { type DiaryKind } from '../diary-kind';
import { eachOnce } from '../todos';

const inOrder = (cows: readonly AnimalTreatment[]) => sortedBy(cows, cowOrder).map(cowName);

export const animalTreatments: DiaryKind<AnimalTreatment> = {
  group: 'Animals',
  name: 'Animal Treatments',
  addPage: 'AddTreatmentPage',
  listPage: 'AnimalTreatmentsListPage',
  load: async (list) => (await list('animalTreatmentsOrSickAndDiseased')).filter(isAnimalTreatment),
  timeline: {
    title: (cow) => `${diseaseText(cow)}, ${cowName(cow)}`,
    status: endText,
    opens: (treatment) => ['TreatmentDetailPage', { treatment }],
  },
  dial: { place: 1, title: 'Animal Treatments' },
  todos: [
    {
      place: 1,
      opens: ['AnimalTreatmentsListPage', { openTab: 'Treating' }],
      today: (cows, now) => cows.filter((cow) => isDueToday(cow, now)),
      upcoming: (cows, now) => cows.filter((cow) => isTreating(cow) && !isDueToday(cow, now)),
      describe: (cows) => eachOnce(inOrder(cows), (count) => `${amount(count, 'Animal')} to be Treated`),
    },
    {
      place: 2,
      opens: ['AnimalTreatmentsListPage', { openTab: 'Withholding' }],
      today: (cows, now) => {
        const dates = returnDates(cows);
        return cows.filter((cow) => isWithholding(cow) && isClear([cow], dates, now));
      },
      describe: (cows) => eachOnce(inOrder(cows), (count) => `${amount(count, 'Animal')} to Return to Vat`),
    },
  ],
};
