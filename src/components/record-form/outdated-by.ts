import { comparable } from '@/records/merge/fields';
import { type Dependents } from '@/records/merge/merging';

/** The `on` fields that no longer fit, because a `by` field had another value before. They stay if it was empty. */
export function outdatedBy<T extends object>(
  part: Partial<T>,
  answers: Partial<T>,
  dependents: readonly Dependents<keyof T>[] = [],
): (keyof T)[] {
  const isOther = (field: keyof T) => field in part && comparable(part[field]) !== comparable(answers[field]);
  return dependents.flatMap(([by, on]) =>
    by.some(isOther) && by.some((field) => comparable(answers[field])) ? on : [],
  );
}
