/*
 * Holds the choices for a dose and turns a plan into a sentence. The summary also works for a
 * half-filled plan, by leaving out what is missing, so a text alone doesn't mean that
 * `isDosePlanComplete` is true.
 */
import { noOption, type OptionList } from '@/components/option-list/option-list';
import { SelectButton } from '@/components/select-button-list/select-button';
import { amount } from '@/core/texts/amount';
import { type TreatmentDoseSettings } from '@/records/animal-treatment';
import { areDosesPlanned } from '@/features/herd-treatments/plan';
import { getDosage, getTreatmentIntervalLabel } from '@/features/herd-treatments/texts';

export const doseUnits: OptionList = {
  label: 'Dose Unit',
  rows: [
    ['bag', 'cap', 'gram', 'mg'],
    ['ml', 'tab', new SelectButton('Tube(s)', 'tube'), noOption],
  ],
  required: true,
};

/** In the order in which the picker offers them. */
export const methods = [
  ...['Intra-mammary', 'Intra-muscular', 'Intra-nasal', 'Intra-uterine'],
  ...['Intravenous', 'Oral', 'Subcutaneous', 'Topical'],
];

/**
 * Picks out the four dose fields, so nothing else of the record comes along.
 */
export function dosePlanOf(record: TreatmentDoseSettings): TreatmentDoseSettings {
  const { amountPerDose, treatmentAmountType, numberOfDoses, treatmentInterval } = record;
  return { amountPerDose, treatmentAmountType, numberOfDoses, treatmentInterval };
}

export function isDosePlanComplete(plan: TreatmentDoseSettings): boolean {
  // An amount of 0 counts as missing here, though `doseSummary` still shows it.
  return !!plan.amountPerDose && !!plan.treatmentAmountType && areDosesPlanned(plan);
}

/** "1 Dose of 20 ml", "2 tubes every 12 Hours for 3 Doses", "3 Doses every 12 Hours" */
export function doseSummary(plan: TreatmentDoseSettings): string {
  const { amountPerDose, numberOfDoses, treatmentInterval } = plan;
  if (!numberOfDoses) return '';
  const doses = amount(numberOfDoses, 'Dose');
  // Tests for a number instead of a truthy value, so 0 is kept as "0 ml".
  const dose = typeof amountPerDose === 'number' ? `${amountPerDose} ${getDosage(plan)}` : '';
  // A single dose has no interval, so one that is set is not mentioned.
  if (numberOfDoses === 1) return dose ? `${doses} of ${dose}` : doses;
  const interval = getTreatmentIntervalLabel(treatmentInterval);
  const every = interval && `every ${interval}`;
  // The number of doses comes last after a dose, but first without one. `filter` drops a missing
  // interval: 5 ml twice reads "5 ml for 2 Doses".
  return (dose ? [dose, every, `for ${doses}`] : [doses, every]).filter(Boolean).join(' ');
}
