import { type OptionList } from '@/components/option-list/option-list';
import { SelectButton } from '@/components/select-button-list/select-button';

export const doseIntervals: OptionList = {
  label: 'Dose Interval (Hours)',
  rows: [['12', '24', '48', '72'].map((hours) => new SelectButton(`${hours} hr`, hours))],
  required: true,
};
