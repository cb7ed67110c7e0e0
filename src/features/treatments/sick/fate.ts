import { type OptionList } from '@/components/option-list/option-list';
import { nameOr } from '@/core/texts/chosen';
import { type SickAndDiseasedRecord } from '@/records/animal-treatment';

import { needsAge, type Outcome, outcomeOptions } from '../outcome';

/** What can become of a sick animal, besides a treatment. */
export const fateOptions: OptionList = {
  ...outcomeOptions,
  rows: [
    ['Recovered', 'Dried Off'],
    ['Sold', 'Pet Food'],
    ['Culled', 'Collected Dead'],
    ['Buried on Farm', 'Other'],
  ],
};

/** Nobody knows yet what becomes of her. */
export function isSick({ outcome }: SickAndDiseasedRecord): boolean {
  return outcome === 'Sick';
}

/** "Sold", or what was written about another outcome. */
export function fateText({ outcome, outcomeDetail }: SickAndDiseasedRecord): string | undefined {
  return nameOr({ name: outcome }, outcomeDetail ?? undefined);
}

/** An outcome as the record holds it. */
export function fateOf({ outcome, detail, date, age }: Outcome) {
  return {
    outcome,
    outcomeDate: date,
    outcomeDetail: outcome === 'Other' ? detail : null,
    ageOfCowAtDeath: needsAge(outcome) ? age : null,
  };
}

/** Leaves a record as it was before somebody thought to know more. */
export function unknownFate(before?: SickAndDiseasedRecord) {
  const { outcome = 'Sick', outcomeDate, outcomeDetail, ageOfCowAtDeath } = before ?? {};
  return { outcome, outcomeDate, outcomeDetail, ageOfCowAtDeath };
}
