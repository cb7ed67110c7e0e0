import { noOption, type OptionList } from '@/components/option-list/option-list';
import { SelectButton } from '@/components/select-button-list/select-button';
import { type TreatmentDoseSettings } from '@/records/animal-treatment';
import { getDosage, getTreatmentIntervalLabel } from '@/records/herd-treatments/texts';

export const doseUnits: OptionList = {
  label: 'Dose Unit',
  name: 'doseUnit',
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

export function dosePlanOf(record: TreatmentDoseSettings): TreatmentDoseSettings {
  const { amountPerDose, treatmentAmountType, numberOfDoses, treatmentInterval } = record;
  return { amountPerDose, treatmentAmountType, numberOfDoses, treatmentInterval };
}

export function isDosePlanComplete(plan: TreatmentDoseSettings): boolean {
  const { amountPerDose, treatmentAmountType, numberOfDoses, treatmentInterval } = plan;
  return (
    !!amountPerDose &&
    !!treatmentAmountType &&
    !!numberOfDoses &&
    (numberOfDoses === 1 || !!treatmentInterval)
  );
}

/** "1 Dose of 20 ml", "2 tubes every 12 Hours for 3 Doses" */
export function doseSummary(plan: TreatmentDoseSettings): string {
  const { numberOfDoses, treatmentInterval } = plan;
  if (!numberOfDoses) return '';
  const dose = `${plan.amountPerDose} ${getDosage(plan)}`;
  if (numberOfDoses === 1) return `1 Dose of ${dose}`;
  const interval = getTreatmentIntervalLabel(treatmentInterval);
  return `${dose} ${interval && `every ${interval} `}for ${numberOfDoses} Doses`;
}
