/*
 * Describes drench treatments: their menu entries, timeline texts and to-dos. Both to-dos work
 * alike: a function for the stage picks the treatments, `names` takes the mobs' names from them,
 * and `eachOnce` gets these names with a function that words the title for a count. The first
 * leads to the Treating tab, the second to the Withholding tab.
 */
import { inNaturalOrder } from '@/core/lists/natural-order';
import { amount } from '@/core/texts/amount';
import { drenches as subject } from '@/features/drenches/drenches';
import { wayTo } from '@/navigation/way-to';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { getFormattedCompletedStatus } from '@/records/herd-treatments/outcomes';
import {
  getTreatingDueTreatments,
  getTreatingUpcomingTreatments,
  getWithholdingReadyToReturnTreatments,
} from '@/records/herd-treatments/stages';

import { type DiaryKind } from '../diary-kind';
import { eachOnce } from '../todos';

/**
 * Natural order puts "Herd 2" before "Herd 10", which sorting as plain text would not.
 */
const names = (mobs: readonly DrenchTreatment[]) => inNaturalOrder(mobs.map(({ mobName }) => mobName));

export const drenches: DiaryKind<DrenchTreatment> = {
  group: 'Herd Treatments',
  name: 'Drenches',
  addPage: 'AddDrenchPage',
  listPage: 'DrenchTreatmentsListPage',
  load: (list) => list('drenchTreatments'),
  timeline: {
    title: ({ mobName }) => `Drench, ${mobName}`,
    status: getFormattedCompletedStatus,
    opens: subject.shownOn,
  },
  dial: { place: 7, title: 'Drenches' },
  todos: [
    {
      place: 6,
      opens: wayTo('DrenchTreatmentsListPage', { openTab: 'Treating' }),
      today: getTreatingDueTreatments,
      upcoming: getTreatingUpcomingTreatments,
      // The plural is spelled out, since "Drench" doesn't form it with a mere "s". The title is
      // worded by a callback because the count is only known to `eachOnce`.
      describe: (mobs) =>
        eachOnce(names(mobs), (count) => `${amount(count, 'Drench', 'Drenches')} to Administer`),
    },
    {
      place: 7,
      opens: wayTo('DrenchTreatmentsListPage', { openTab: 'Withholding' }),
      today: getWithholdingReadyToReturnTreatments,
      describe: (mobs) =>
        eachOnce(names(mobs), (count) => `${amount(count, 'Drench', 'Drenches')} to Mark as Clear`),
    },
  ],
};
