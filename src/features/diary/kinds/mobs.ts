import { inNaturalOrder } from '@/core/lists/natural-order';
import { amount } from '@/core/texts/amount';
import * as subjects from '@/features/mobs/screens';
import { type WayTo, wayTo } from '@/navigation/way-to';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';
import { type MobTreatment } from '@/records/herd-treatments/mob';
import { getFormattedCompletedStatus } from '@/records/herd-treatments/outcomes';
import { getWithholdingReadyToReturnTreatments } from '@/features/herd-treatments/return-to-vat';
import {
  getTreatingDueTreatments,
  getTreatingToCompleteTreatments,
  getTreatingUpcomingTreatments,
} from '@/records/herd-treatments/stages';
import { type TeatSalveTreatment } from '@/records/teat-salve-treatment';
import { type VaccineTreatment } from '@/records/vaccine-treatment';

import { type DiaryKind, type TodoRules } from '../diary-kind';
import { eachAnimalOnce, withHalfOfDay } from '../todos';

/** What it is called in a sentence: one, and several where that isn't one with an "s". */
type Noun = readonly [one: string, several?: string];

const namesOf = (mobs: readonly MobTreatment[]) => inNaturalOrder(mobs.map(({ mobName }) => mobName));
const told = (names: readonly string[], noun: Noun, what: string) =>
  eachAnimalOnce(names, (count) => `${amount(count, ...noun)} to ${what}`);

const todo = (place: number, opens: WayTo, noun: Noun, what: string) => ({
  place,
  opens,
  describe: (mobs: readonly MobTreatment[]) => told(namesOf(mobs), noun, what),
});

/** A dose is due in one half of the day, but drying off takes all of it. */
const byHalfOfDay = (noun: Noun): Pick<TodoRules<MobTreatment>, 'describe'> => ({
  describe: (mobs, _, now) => told(withHalfOfDay(mobs, now, namesOf), noun, 'Administer'),
});

const toAdminister = <T extends MobTreatment>(place: number, opens: WayTo, ...noun: Noun): TodoRules<T> => ({
  ...todo(place, opens, noun, 'Administer'),
  today: getTreatingDueTreatments,
  upcoming: getTreatingUpcomingTreatments,
});

const toClear = <T extends MobTreatment>(place: number, opens: WayTo, ...noun: Noun): TodoRules<T> => ({
  ...todo(place, opens, noun, 'Mark as Clear'),
  today: (mobs, now, dates) => getWithholdingReadyToReturnTreatments(mobs, dates, now),
});

const drench: Noun = ['Drench', 'Drenches'];

export const drenches: DiaryKind<DrenchTreatment> = {
  group: 'Herd Treatments',
  name: 'Drenches',
  addPage: 'AddDrenchPage',
  listPage: 'DrenchTreatmentsListPage',
  of: subjects.drenches,
  timeline: {
    title: ({ mobName }) => `Drench, ${mobName}`,
    status: getFormattedCompletedStatus,
  },
  withholds: true,
  dial: { place: 7, title: 'Drenches' },
  todos: [
    {
      ...toAdminister(7, wayTo('DrenchTreatmentsListPage', { openTab: 'Treating' }), ...drench),
      ...byHalfOfDay(drench),
    },
    {
      ...todo(8, wayTo('DrenchTreatmentsListPage', { openTab: 'Treating' }), drench, 'Complete Treatment'),
      today: getTreatingToCompleteTreatments,
    },
    toClear(9, wayTo('DrenchTreatmentsListPage', { openTab: 'Withholding' }), ...drench),
  ],
};

export const dryCows: DiaryKind<DryCowTreatment> = {
  group: 'Herd Treatments',
  name: 'Dry Cow Treatments',
  addPage: 'AddDryCowTreatmentPage',
  listPage: 'DryCowTreatmentsListPage',
  of: subjects.dryCows,
  timeline: {
    title: ({ drug, mobName }) => `${drug.name ? 'Dry Cow' : 'Teat Seal'}, ${mobName}`,
    status: getFormattedCompletedStatus,
  },
  withholds: true,
  dial: { place: 8, title: 'Dry Cow' },
  todos: [
    toAdminister(5, wayTo('DryCowTreatmentsListPage', { openTab: 'Treating' }), 'Dry Cow Treatment'),
    toClear(6, wayTo('DryCowTreatmentsListPage', { openTab: 'Withholding' }), 'Dry Cow Treatment'),
  ],
};

export const teatSalves: DiaryKind<TeatSalveTreatment> = {
  group: 'Herd Treatments',
  name: 'Teat Sprays/Salves',
  nameOfNew: 'Teat Spray/Salves',
  addPage: 'AddTeatSalveTreatmentPage',
  listPage: 'TeatSalveTreatmentsListPage',
  of: subjects.teatSalves,
  timeline: {
    title: ({ mobName }) => `Teat Spray, ${mobName}`,
    status: ({ status }) => status,
  },
  dial: { place: 9, title: 'Teat Sprays' },
};

export const vaccines: DiaryKind<VaccineTreatment> = {
  group: 'Herd Treatments',
  name: 'Vaccines/Vitamins/Hormones',
  addPage: 'AddVaccinePage',
  listPage: 'VaccineTreatmentsListPage',
  of: subjects.vaccines,
  timeline: {
    title: ({ mobName }) => `Vaccine/Vit, ${mobName}`,
    status: getFormattedCompletedStatus,
  },
  dial: { place: 10, title: 'Vaccines/ Vitamins' },
  todos: [
    {
      ...todo(10, wayTo('VaccineTreatmentsListPage', { openTab: 'Treating' }), ['Vaccine'], 'Administer'),
      ...byHalfOfDay(['Vaccine']),
      today: getTreatingDueTreatments,
      upcoming: getTreatingUpcomingTreatments,
    },
  ],
};
