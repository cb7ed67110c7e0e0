import { type OptionList } from '@/components/option-list/option-list';
import { type HalfDay } from '@/core/dates/time';

/** What became of an animal that doesn't go back to the vat. */
export interface Outcome {
  readonly outcome: string;
  /** Says what "Other" means. */
  readonly detail: string | null;
  readonly date: HalfDay;
  readonly age: string | null;
}

/** On a form, where the proposed date stands until another is picked. */
export type EnteredOutcome = Omit<Outcome, 'date'> & Partial<Pick<Outcome, 'date'>>;

export const nothingEntered: EnteredOutcome = { outcome: '', detail: null, age: null };

export const outcomeOptions: OptionList = {
  label: 'Outcome',
  name: 'outcome',
  rows: [['Dried Off', 'Sold'], ['Pet Food', 'Culled'], ['Collected Dead', 'Buried on Farm'], ['Other']],
  required: true,
  otherLabel: 'Outcome Description',
};

export const ageOptions: OptionList = {
  label: 'Age of Animal',
  name: 'age',
  rows: [
    ['24 Months +', '12 - 24 Months'],
    ['Weaned - 12 Months', 'Up to Weaning'],
  ],
  required: true,
  defaultValue: '24 Months +',
};

/** Asked for animals that died, or may have. */
export function needsAge(outcome: string): boolean {
  return !!outcome && !['Recovered', 'Dried Off', 'Sold'].includes(outcome);
}
