import { type OptionList } from '@/components/option-list/option-list';
import { type HalfDay } from '@/core/dates/time';
import { nameOr } from '@/core/texts/chosen';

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
  rows: [['Dried Off', 'Sold'], ['Pet Food', 'Culled'], ['Collected Dead', 'Buried on Farm'], ['Other']],
  required: true,
  otherLabel: 'Outcome Description',
};

export const ageOptions: OptionList = {
  label: 'Age of Animal',
  rows: [
    ['24 Months +', '12 - 24 Months'],
    ['Weaned - 12 Months', 'Up to Weaning'],
  ],
  required: true,
};

/** Asked for animals that died, or may have. */
export function needsAge(outcome: string): boolean {
  return !!outcome && !['Recovered', 'Dried Off', 'Sold'].includes(outcome);
}

/** What is asked with one outcome goes with it, and most who die are grown. */
export function withAnswer(entered: EnteredOutcome, part: Partial<EnteredOutcome>): EnteredOutcome {
  const answers = { ...entered, ...part };
  return { ...answers, age: needsAge(answers.outcome) ? (answers.age ?? '24 Months +') : null };
}

export function isOutcomeComplete({ outcome, detail }: EnteredOutcome): boolean {
  return !!nameOr({ name: outcome }, detail);
}
