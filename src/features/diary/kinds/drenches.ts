import { inNaturalOrder } from '@/core/lists/natural-order';
import { amount } from '@/core/texts/amount';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { endText } from '@/records/herd-treatments/outcomes';
import { isDueToday, isTreating, isWithholding } from '@/records/herd-treatments/stages';
import { isMilkClear } from '@/records/herd-treatments/withholding';

import { type DiaryKind } from '../diary-kind';
import { eachOnce } from '../todos';

const names = (mobs: readonly DrenchTreatment[]) => inNaturalOrder(mobs.map(({ mobName }) => mobName));

export const drenches: DiaryKind<DrenchTreatment> = {
  group: 'Herd Treatments',
  name: 'Drenches',
  addPage: 'AddDrenchPage',
  listPage: 'DrenchTreatmentsListPage',
  load: (list) => list('drenchTreatments'),
  timeline: {
    title: ({ mobName }) => `Drench, ${mobName}`,
    status: endText,
    opens: (treatment) => ['DrenchTreatmentDetailPage', { treatment }],
  },
  dial: { place: 7, title: 'Drenches' },
  todos: [
    {
      place: 6,
      opens: ['DrenchTreatmentsListPage', { openTab: 'Treating' }],
      today: (mobs, now) => mobs.filter((mob) => isDueToday(mob, now)),
      upcoming: (mobs, now) => mobs.filter((mob) => isTreating(mob) && !isDueToday(mob, now)),
      describe: (mobs) =>
        eachOnce(names(mobs), (count) => `${amount(count, 'Drench', 'Drenches')} to Administer`),
    },
    {
      place: 7,
      opens: ['DrenchTreatmentsListPage', { openTab: 'Withholding' }],
      today: (mobs, now) => mobs.filter((mob) => isWithholding(mob) && isMilkClear(mob, now)),
      describe: (mobs) =>
        eachOnce(names(mobs), (count) => `${amount(count, 'Drench', 'Drenches')} to Mark as Clear`),
    },
  ],
};
