import { type OptionList } from '@/components/option-list/option-list';
import { nameOr } from '@/core/texts/chosen';
import { type SickAndDiseasedRecord } from '@/records/animal-treatment';

import { needsAge, type Outcome, outcomeOptions } from '../outcome';

/** Outcomes of a sick animal without a treatment. */
export const fateOptions: OptionList = {
  ...outcomeOptions,
  rows: [
    ['Recovered', 'Dried Off'],
    ['Sold', 'Pet Food'],
    ['Culled', 'Collected Dead'],
    ['Buried on Farm', 'Other'],
  ],
};

export function isSick({ outcome }: SickAndDiseasedRecord): boolean {
  return outcome === 'Sick';
}

/** "Sold", or the user's own words for another outcome. */
export function fateText({ outcome, outcomeDetail }: SickAndDiseasedRecord): string | undefined {
  return nameOr({ name: outcome }, outcomeDetail);
}

/** The fields of a record that store an outcome. */
export function fateOf({ outcome, detail, date, age }: Outcome) {
  return {
    outcome,
    outcomeDate: date,
    outcomeDetail: outcome === 'Other' ? detail : null,
    ageOfCowAtDeath: needsAge(outcome) ? age : null,
  };
}

/** Undoes the outcome that was entered on the form. */
export function unknownFate(before?: SickAndDiseasedRecord) {
  const { outcome = 'Sick', outcomeDate, outcomeDetail, ageOfCowAtDeath } = before ?? {};
  return { outcome, outcomeDate, outcomeDetail, ageOfCowAtDeath };
}
