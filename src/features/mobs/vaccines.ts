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
import { getNextPlannedDoseDate, getSortedActiveDoses } from '@/records/herd-treatments/doses';
import { mobOrder } from '@/records/herd-treatments/mob';
import { isTreating } from '@/records/herd-treatments/stages';
import { doseState } from '@/features/herd-treatments/texts';
import { endOfTreatment } from '@/records/herd-treatments/withholding';
import { awaitingDose, returnWithDose, VaccineTreatment } from '@/records/vaccine-treatment';

import { countsOf } from './mob-actions';
import { formCountsOf, putMobInOrder } from './mob-entry';
import { standingOf } from './mob-page';
import { returnedTab, treatingTab } from './mob-tabs';
import { amountPerCow, mobDoseText, mobDrugText, shortDate } from './mob-texts';
import { vaccines } from './screens';

const dose = nextDose<VaccineTreatment>(
  ([{ mobName }]) => mobName,
  () => 'Dose & Return',
);

/** A vaccine has a single dose, and no withholding: the mob returns to the vat at once. */
export const giveVaccine: RecordChange<VaccineTreatment, 'UpsertDoseModalPage'> = {
  of: vaccines,
  ifRefused: 'keep',
  ...dose,
  change(vaccine, answer, now) {
    dose.change(vaccine, answer, now);
    returnWithDose(vaccine);
  },
  counts: {
    asked: ['AddVaccineTreatmentDoseStarted', 'VaccineUpdateStarted'],
    confirmed: ['AddVaccineDoseCompleted', 'VaccineUpdateUpdated'],
    declined: ['CancelAddVaccineDose', 'VaccineUpdateCancel'],
  },
};

const removeVaccine = removal<VaccineTreatment>(
  { of: vaccines, counts: countsOf('VaccineRemoved') },
  ({ mobName }) => ({
    modalMessage: `Are you sure you want to remove vaccine for "${mobName}"?`,
    cancelText: 'No, I want treatment to remain',
  }),
);

export const vaccineTabs = (
  vaccines: readonly VaccineTreatment[],
  now: Now,
): RecordTab<VaccineTreatment>[] => [
  treatingTab(awaitingDose(vaccines), now, mobOrder, (vaccine) => ({
    name: vaccine.mobName,
    summary: mobDoseText(vaccine),
    state: doseState(vaccine, now),
    before: [removeVaccine],
    after: [giveVaccine],
  })),
  returnedTab(vaccines, removeVaccine),
];

export function vaccinePage(vaccine: VaccineTreatment, now: Now): RecordDetail<VaccineTreatment> {
  return {
    standing: standingOf(vaccine, {
      stages: ['Treating', 'Returned'],
      treating: { actions: [giveVaccine] },
      ended: `Returned to Vat: ${shortDate(vaccine.returnedToVATDate)}`,
      form: wayTo('AddVaccinePage', { treatment: vaccine }),
    }),
    facts: [
      { Vaccine: mobDrugText(vaccine) },
      { 'Amount per Cow': amountPerCow(vaccine), Method: optionText(vaccineMethods, vaccine.method) },
      { 'Administered By': vaccine.administeredBy ?? '' },
    ],
    milestones: milestonesOf(vaccine, now),
  };
}

function milestonesOf(vaccine: VaccineTreatment, now: Now): Milestone[] {
  const { treatmentStartDate, lastTreatmentDate, returnedToVATDate } = vaccine;
  const start = milestone('checked', 'Start Treatment', halfDayText(treatmentStartDate));
  if (isTreating(vaccine)) {
    return [
      start,
      milestone('none', 'Dose Due', halfDayText(getNextPlannedDoseDate(vaccine))),
      milestone('none', 'Estimated Return to Vat', halfDayText(endOfTreatment(vaccine, now))),
    ];
  }
  const doses = getSortedActiveDoses(vaccine).map(({ administeredDate, administeredBy, notes }) => {
    const by = administeredBy && `Administered by ${administeredBy}`;
    return milestone('checked', 'Dose', halfDayText(administeredDate), notes, by);
  });
  return [
    start,
    ...(doses.length ? doses : [milestone('checked', 'Dose', halfDayText(lastTreatmentDate))]),
    milestone('checked', 'Returned to Vat', halfDayText(returnedToVATDate)),
  ];
}

const drug = ['drug', 'otherDrugDetail'] as const;
const amount = ['amountPerDose', 'treatmentAmountType'] as const;

export const vaccineForm = {
  of: vaccines,
  create: (farmId) => new VaccineTreatment(farmId),
  fieldNames: ['mobName', 'animals', ...drug, ...amount, 'method', 'treatmentStartDate', 'administeredBy'],
  defaults: ({ halfDay }) => ({
    method: 'Intra-muscular',
    treatmentStartDate: halfDay,
    administeredBy: 'Farm',
  }),
  tidy: putMobInOrder,
  removal: removeVaccine,
} satisfies FormDefinition<VaccineTreatment>;

export function isVaccineComplete(mob: Partial<VaccineTreatment>): boolean {
  return !!nameOr(mob.drug, mob.otherDrugDetail) && !!amountPerCow(mob) && !!mob.method;
}

export const vaccineCounts = formCountsOf('Vaccine', (step) => `AddVaccineTreatment_${step}Tab`, [
  'AddVaccineTreatmentCancel',
  'EditVaccineCancel',
]);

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
