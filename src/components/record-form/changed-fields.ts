import { comparable, groupOf } from '@/records/merge/fields';
import { type Dependents } from '@/records/merge/merging';

type Fields<T> = readonly (keyof T)[];

/**
 * The fields that the user has changed since the form was opened, and those that are always changed with them. Only
 * these are saved, so that others' changes to the rest of the record stay.
 */
export function changedFields<T extends object>(
  fields: Fields<T>,
  answers: Partial<T>,
  [initial, stored]: readonly [initial: Partial<T>, stored: Partial<T>],
  dependents: readonly Dependents<keyof T>[] = [],
): (keyof T)[] {
  const isOther = (version: Partial<T>) => (field: keyof T) =>
    comparable(answers[field]) !== comparable(version[field]);
  const changed = new Set(fields.filter(isOther(initial)).flatMap((field) => groupOf(field as string)));
  const written = fields.filter((field) => changed.has(field as string));
  const decided = dependents.flatMap(([by, on]) =>
    by.some((field) => written.includes(field) && isOther(stored)(field)) ? on : [],
  );
  return [...new Set([...written, ...decided])];
}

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
