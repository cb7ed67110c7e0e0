/*
 * Describes how a mob's vaccine treatment is listed, shown, given, removed and entered. The list
 * and the page both ask `giveTo` which action to offer, and it decides from return dates estimated
 * from other treatments of the farm, not from the vaccine itself. Giving the dose records it first
 * and then settles the mob's return, either along with the dose or, if nothing else withholds the
 * mob, by letting it back. The form, its completeness check and its option lists work on the same
 * record fields that the page turns into facts and milestones.
 */
import { type Milestone } from '@/components/milestones/milestones.component';
import { type OptionList, optionText } from '@/components/option-list/option-list';
import { type RecordDetail } from '@/components/record-detail/record-detail.component';
import { type FormDefinition } from '@/components/record-form/form-definition';
import { type RecordTab } from '@/components/record-list/record-tabs';
import { SelectButton } from '@/components/select-button-list/select-button';
import { halfDayText, milestone } from '@/features/herd-treatments/timeline';
import { type Now } from '@/core/dates/time';
import { type RecordChange } from '@/actions/record-action';
import { removal } from '@/actions/removal';
import { nextDose } from '@/actions/treatment-steps';
import { nameOr } from '@/core/texts/chosen';
import { wayTo } from '@/navigation/way-to';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';
import { getNextPlannedDoseDate, getSortedActiveDoses } from '@/records/herd-treatments/doses';
import { isTreating } from '@/records/herd-treatments/herd-treatment';
import { mobOrder } from '@/records/herd-treatments/mob';
import {
  getAnimalIdToEstimatedRtvMap,
  isMobWithheld,
  letBack,
  type ReturnDates,
  type VatTreatment,
} from '@/records/herd-treatments/return-to-vat';
import { doseState } from '@/features/herd-treatments/texts';
import { awaitingDose, returnsOf, returnWithDose, VaccineTreatment } from '@/records/vaccine-treatment';

import { countsOf } from './mob-actions';
import { formCountsOf, putMobInOrder } from './mob-entry';
import { standingOf } from './mob-page';
import { returnedTab, treatingTab } from './mob-tabs';
import { amountPerCow, mobDoseText, mobDrugText, shortDate } from './mob-texts';
import { vaccines } from './screens';

type Change = RecordChange<VaccineTreatment, 'UpsertDoseModalPage'>;

/**
 * Kept as a value of its own because the action below spreads it and then replaces its `change`,
 * which still has to call this one. The function takes the list of records and names the mob of
 * the first.
 */
const dose = nextDose<VaccineTreatment>(([{ mobName }]) => mobName);
/** For a mob that another treatment withholds. */
const giveWhileWithheld: Change = {
  of: vaccines,
  ifRefused: 'keep',
  ...dose,
  // Stands after `...dose`, as the later property wins. The dose has to be recorded before
  // `returnWithDose` settles the return of the same record. Both work on `vaccine` in place, and
  // nothing is handed back.
  change(vaccine, ...answer) {
    dose.change(vaccine, ...answer);
    returnWithDose(vaccine);
  },
  counts: {
    asked: ['AddVaccineTreatmentDoseStarted', 'VaccineUpdateStarted'],
    confirmed: ['AddVaccineDoseCompleted', 'VaccineUpdateUpdated'],
    declined: ['CancelAddVaccineDose', 'VaccineUpdateCancel'],
  },
};

/** A vaccine has a single dose, and no withholding: the mob returns to the vat at once. */
export const giveVaccine: Change = {
  ...giveWhileWithheld,
  ...nextDose(
    ([{ mobName }]) => mobName,
    () => 'Dose & Return',
  ),
  // Replaces the `change` of both spreads above, so the dose is recorded through
  // `giveWhileWithheld` and not a second time by `nextDose`. `lastTreatmentDate` is read only
  // after that call. Swapping the two lines would let the mob back with the date from before this
  // dose, and the `!` counts on a date being there by then.
  change(vaccine, answer, now, dates) {
    giveWhileWithheld.change(vaccine, answer, now, dates);
    letBack(vaccine, vaccine.lastTreatmentDate!, now, dates);
  },
};

/**
 * Decides when the list or page is built, with the `now` and `dates` given to it. A mob that a
 * drench or dry cow treatment still withholds gets the plain dose, so a vaccine can't send it back
 * to the vat early.
 */
function giveTo(vaccine: VaccineTreatment, dates: ReturnDates, now: Now): Change {
  return isMobWithheld(vaccine, dates, now) ? giveWhileWithheld : giveVaccine;
}

/**
 * Built once and shared by the list and the form, so both ask the same question. `vaccineForm`
 * reads it while the module loads, so it has to stay above that.
 */
const removeVaccine = removal<VaccineTreatment>(
  { of: vaccines, counts: countsOf('VaccineRemoved') },
  ({ mobName }) => ({
    modalMessage: `Are you sure you want to remove vaccine for "${mobName}"?`,
    cancelText: 'No, I want treatment to remain',
  }),
);

/**
 * Takes the vaccines first and then the treatments that can withhold the same mobs. The parameter
 * `vaccines` hides the imported subject of that name within this function.
 */
export function vaccineTabs(
  [vaccines, ...ofMobs]: readonly [VaccineTreatment[], DrenchTreatment[], DryCowTreatment[]],
  now: Now,
): RecordTab<VaccineTreatment>[] {
  const treatments = ofMobs.flat();
  // Worked out once for all rows. Vaccines are left out of the map, as they withhold nothing
  // themselves.
  const dates = getAnimalIdToEstimatedRtvMap(treatments, now);
  return [
    treatingTab(awaitingDose(vaccines), dates, now, mobOrder, (vaccine) => ({
      name: vaccine.mobName,
      summary: mobDoseText(vaccine),
      state: doseState(vaccine, now),
      before: [removeVaccine],
      after: [giveTo(vaccine, dates, now)],
    })),
    returnedTab(vaccines, removeVaccine, returnsOf(treatments, now)),
  ];
}

/**
 * `treatments` are the ones that may withhold the mob, as in the tabs. They settle both the action
 * on offer and the text and date of the return.
 */
export function vaccinePage(
  vaccine: VaccineTreatment,
  treatments: readonly VatTreatment[],
  now: Now,
): RecordDetail<VaccineTreatment> {
  const { text, date, isToCome } = returnsOf(treatments, now)(vaccine);
  const dates = getAnimalIdToEstimatedRtvMap(treatments, now);
  const standing = standingOf(vaccine, {
    stages: ['Treating', 'Returned'],
    treating: { actions: [giveTo(vaccine, dates, now)] },
    ended: `${text}: ${shortDate(date)}`,
    form: wayTo('AddVaccinePage', { treatment: vaccine }),
  });
  // After the dose the mob may still have to wait for another treatment's return date. Then
  // `isToCome` is true while `isTreating` is false, and `at: 1` overrides the position that
  // `standingOf` chose. The copy leaves the rest of `standing` as it was.
  return {
    standing: isToCome && !isTreating(vaccine) ? { ...standing, at: 1 } : standing,
    facts: [
      { Vaccine: mobDrugText(vaccine) },
      { 'Amount per Cow': amountPerCow(vaccine), Method: optionText(vaccineMethods, vaccine.method) },
      { 'Administered By': vaccine.administeredBy ?? '' },
    ],
    milestones: milestonesOf(vaccine, milestone(isToCome ? 'none' : 'checked', text, halfDayText(date))),
  };
}

/**
 * `back` comes last in both cases. While the mob is being treated, the planned dose stands between
 * start and return; afterwards the doses that were given do.
 */
function milestonesOf(vaccine: VaccineTreatment, back: Milestone): Milestone[] {
  const { treatmentStartDate, lastTreatmentDate } = vaccine;
  const start = milestone('checked', 'Start Treatment', halfDayText(treatmentStartDate));
  if (isTreating(vaccine)) {
    return [start, milestone('none', 'Dose Due', halfDayText(getNextPlannedDoseDate(vaccine))), back];
  }
  // `by` stays empty if nobody is recorded, so no "Administered by" without a name is shown.
  const doses = getSortedActiveDoses(vaccine).map(({ administeredDate, administeredBy, notes }) => {
    const by = administeredBy && `Administered by ${administeredBy}`;
    return milestone('checked', 'Dose', halfDayText(administeredDate), notes, by);
  });
  // A treatment that has ended without active doses still shows one, dated by `lastTreatmentDate`.
  // With two active doses the list has four milestones: start, both doses and the return.
  return [
    start,
    ...(doses.length ? doses : [milestone('checked', 'Dose', halfDayText(lastTreatmentDate))]),
    back,
  ];
}

const drug = ['drug', 'otherDrugDetail'] as const;
const amount = ['amountPerDose', 'treatmentAmountType'] as const;

export const vaccineForm = {
  of: vaccines,
  create: (farmId) => new VaccineTreatment(farmId),
  fieldNames: ['mobName', 'animals', ...drug, ...amount, 'method', 'treatmentStartDate', 'administeredBy'],
  // `treatmentStartDate` begins with the current half day. `method` has to be spelled like the
  // first argument of its button in `vaccineMethods`, not like the second.
  defaults: ({ halfDay }) => ({
    method: 'Intra-muscular',
    treatmentStartDate: halfDay,
    administeredBy: 'Farm',
  }),
  tidy: putMobInOrder,
  removal: removeVaccine,
} satisfies FormDefinition<VaccineTreatment>;

/**
 * Takes a partial record, as it may be asked before everything is filled in. The drug, the amount
 * and the method must each give a text that isn't empty; the start date and `administeredBy`
 * aren't looked at.
 */
export function isVaccineComplete(mob: Partial<VaccineTreatment>): boolean {
  return !!nameOr(mob.drug, mob.otherDrugDetail) && !!amountPerCow(mob) && !!mob.method;
}

/**
 * The name of a step goes into the middle of the count: a step "Drug" would give
 * "AddVaccineTreatment_DrugTab".
 */
export const vaccineCounts = formCountsOf('Vaccine', (step) => `AddVaccineTreatment_${step}Tab`, [
  'AddVaccineTreatmentCancel',
  'EditVaccineCancel',
]);

/**
 * `vaccinePage` looks up the method's text here. That it is declared further down does no harm, as
 * the page is only built after the module has loaded.
 */
export const vaccineMethods: OptionList = {
  label: 'Method',
  rows: [
    [new SelectButton('Intra-muscular', 'Intra-Muscular'), 'Subcutaneous'],
    [new SelectButton('Intra-nasal', 'Intra-Nasal'), 'Oral'],
  ],
  required: true,
};

export const vaccineDoseUnits: OptionList = {
  label: 'Unit',
  rows: [
    ['cap', 'gram', 'mg'],
    ['ml', 'tab', new SelectButton('Tube(s)', 'tube')],
  ],
  required: true,
};
