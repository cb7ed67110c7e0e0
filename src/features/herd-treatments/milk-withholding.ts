import { type OptionList } from '@/components/option-list/option-list';
import { SelectButton } from '@/components/select-button-list/select-button';
import { type MilkWithholding } from '@/records/herd-treatments/herd-treatment';

export const withholdingUnits: OptionList = {
  label: 'Units',
  rows: [['Milkings'], ['Days', 'Hours']],
  required: true,
};

export const milkingFrequencies: OptionList = {
  label: 'How often are your milkings',
  rows: [[new SelectButton('Twice Daily', 'Twice a Day'), new SelectButton('Once Daily', 'Once a Day')]],
  required: true,
};

export function milkWithholdingOf(record: MilkWithholding): MilkWithholding {
  const { milkingWithholdingPeriod, milkingWithholdingType, milkingFrequency, extendWhpBy24Hrs } = record;
  return { milkingWithholdingPeriod, milkingWithholdingType, milkingFrequency, extendWhpBy24Hrs };
}

const marks = new Map([
  ['Once Daily', '(OAD)'],
  ['Twice Daily', '(TAD)'],
]);

/** "4 Milkings (OAD)", "36 Hours + Ext. 24 Hrs", "None" */
export function withholdingSummary(withholding: MilkWithholding): string {
  const { milkingWithholdingPeriod: period, milkingWithholdingType: type, milkingFrequency } = withholding;
  if (!period) return period === 0 ? 'None' : '';
  const parts = [
    period,
    period === 1 ? type?.replace(/s$/, '') : type,
    type === 'Milkings' && marks.get(milkingFrequency ?? ''),
    withholding.extendWhpBy24Hrs === 'Yes' && '+ Ext. 24 Hrs',
  ];
  return parts.filter(Boolean).join(' ');
}
