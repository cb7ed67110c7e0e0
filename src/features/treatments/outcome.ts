import { type OptionList } from '@/components/option-list/option-list';
import { type HalfDay } from '@/core/dates/time';
import { nameOr } from '@/core/texts/chosen';

/** What happened to an animal that didn't return to the vat. */
export interface Outcome {
  readonly outcome: string;
  /** The outcome in the user's own words, if it is "Other". */
  readonly detail: string | null;
  readonly date: HalfDay;
  readonly age: string | null;
}

/** On a form. Until a date is picked, the proposed one counts. */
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

/** For animals that died, or may have. */
export function needsAge(outcome: string): boolean {
  return !!outcome && !['Recovered', 'Dried Off', 'Sold'].includes(outcome);
}

/** Changes an answer, and adds or removes the age. Most animals that die are grown. */
export function withAnswer(entered: EnteredOutcome, part: Partial<EnteredOutcome>): EnteredOutcome {
  const answers = { ...entered, ...part };
  return { ...answers, age: needsAge(answers.outcome) ? (answers.age ?? '24 Months +') : null };
}

export function isOutcomeComplete({ outcome, detail }: EnteredOutcome): boolean {
  return !!nameOr({ name: outcome }, detail);
}
