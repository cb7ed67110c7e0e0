import { inNaturalOrder } from '@/core/lists/natural-order';
import { amount } from '@/core/texts/amount';
import * as screens from '@/features/mobs/screens';
import { type WayTo, wayTo } from '@/navigation/way-to';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';
import { type MobTreatment } from '@/records/herd-treatments/mob';
import { getFormattedCompletedStatus } from '@/records/herd-treatments/outcomes';
import { inStage } from '@/records/herd-treatments/stages';
import { type TeatSalveTreatment } from '@/records/teat-salve-treatment';
import { returnsOf, type VaccineTreatment } from '@/records/vaccine-treatment';

import { type DiaryKind, type TodoRules } from '../diary-kind';
import { eachAnimalOnce, withHalfOfDay } from '../todos';

/** The plural is only given if it isn't the singular with an "s". */
type Noun = readonly [one: string, several?: string];

const namesOf = (mobs: readonly MobTreatment[]) => inNaturalOrder(mobs.map(({ mobName }) => mobName));
/**
 * Spreading the noun hands over a plural only if there is one; with `['Vaccine']`, `amount` gets
 * the singular alone.
 */
const todoText = (names: readonly string[], noun: Noun, what: string) =>
  eachAnimalOnce(names, (count) => `${amount(count, ...noun)} to ${what}`);

/**
 * Not a whole to-do yet: it lacks `today`, which whoever spreads it must add.
 */
const todo = (order: number, opens: WayTo, noun: Noun, what: string) => ({
  order,
  opens,
  describe: (mobs: readonly MobTreatment[]) => todoText(namesOf(mobs), noun, what),
});

/** For doses, which are due in one half of the day. Drying off takes all day. */
const byHalfOfDay = (noun: Noun): Pick<TodoRules<MobTreatment>, 'describe'> => ({
  describe: (mobs, _, now, dates) => todoText(withHalfOfDay(mobs, now, dates, namesOf), noun, 'Administer'),
});

/**
 * The noun comes last as a rest parameter, so callers can pass its one or two words directly.
 * Doses for later today count as today's, not as upcoming.
 */
const toAdminister = <T extends MobTreatment>(order: number, opens: WayTo, ...noun: Noun): TodoRules<T> => ({
  ...todo(order, opens, noun, 'Administer'),
  today: inStage('due now', 'due later today'),
  upcoming: inStage('upcoming'),
});

/**
 * Has no `upcoming`: mobs turn up here only when they are ready to return.
 */
const toClear = <T extends MobTreatment>(order: number, opens: WayTo, ...noun: Noun): TodoRules<T> => ({
  ...todo(order, opens, noun, 'Mark as Clear'),
  today: inStage('ready to return'),
});

const drench: Noun = ['Drench', 'Drenches'];

/**
 * Its to-dos have the positions 7 to 9, after the dry cows' 5 and 6, although the menus list
 * drenches first: the two orders are independent. In the first to-do, `byHalfOfDay` must be spread
 * after `toAdminister`, whose `describe` it replaces.
 */
export const drenches: DiaryKind<DrenchTreatment> = {
  group: 'Herd Treatments',
  name: 'Drenches',
  addPage: 'AddDrenchPage',
  listPage: 'DrenchTreatmentsListPage',
  of: screens.drenches,
  timeline: {
    title: ({ mobName }) => `Drench, ${mobName}`,
    status: getFormattedCompletedStatus,
  },
  withholds: true,
  dial: { order: 7, title: 'Drenches' },
  todos: [
    {
      ...toAdminister(7, wayTo('DrenchTreatmentsListPage', { openTab: 'Treating' }), ...drench),
      ...byHalfOfDay(drench),
    },
    {
      ...todo(8, wayTo('DrenchTreatmentsListPage', { openTab: 'Treating' }), drench, 'Complete Treatment'),
      today: inStage('to complete'),
    },
    toClear(9, wayTo('DrenchTreatmentsListPage', { openTab: 'Withholding' }), ...drench),
  ],
};

export const dryCows: DiaryKind<DryCowTreatment> = {
  group: 'Herd Treatments',
  name: 'Dry Cow Treatments',
  addPage: 'AddDryCowTreatmentPage',
  listPage: 'DryCowTreatmentsListPage',
  of: screens.dryCows,
  timeline: {
    // Without the name of a drug, the treatment is titled as a teat seal.
    title: ({ drug, mobName }) => `${drug.name ? 'Dry Cow' : 'Teat Seal'}, ${mobName}`,
    status: getFormattedCompletedStatus,
  },
  withholds: true,
  dial: { order: 8, title: 'Dry Cow' },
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
  of: screens.teatSalves,
  timeline: {
    title: ({ mobName }) => `Teat Spray, ${mobName}`,
    // The status is shown as it is stored, not formatted as for the other mob treatments.
    status: ({ status }) => status,
  },
  dial: { order: 9, title: 'Teat Sprays' },
};

/**
 * Reads drenches and dry cow treatments too, because the status of a completed vaccine is worked
 * out with them.
 */
export const vaccines: DiaryKind<VaccineTreatment, 'drenchTreatments' | 'dryCowTreatments'> = {
  group: 'Herd Treatments',
  name: 'Vaccines/Vitamins/Hormones',
  addPage: 'AddVaccinePage',
  listPage: 'VaccineTreatmentsListPage',
  of: screens.vaccines,
  reads: ['drenchTreatments', 'dryCowTreatments'],
  timeline: {
    title: ({ mobName }) => `Vaccine/Vit, ${mobName}`,
    // Joins all lists in `farm` into one for `returnsOf`, so a further name in `reads` would add
    // its records here as well. Vaccines that aren't completed don't need them.
    status: (vaccine, now, farm) =>
      vaccine.status === 'Completed'
        ? returnsOf(Object.values(farm).flat(), now)(vaccine).text
        : getFormattedCompletedStatus(vaccine),
  },
  dial: { order: 10, title: 'Vaccines/ Vitamins' },
  todos: [
    {
      ...toAdminister(10, wayTo('VaccineTreatmentsListPage', { openTab: 'Treating' }), 'Vaccine'),
      ...byHalfOfDay(['Vaccine']),
    },
  ],
};
