import { comparable } from '@/records/merge/fields';
import { type RecordKind } from '@/records/record-kind';

/**
 * Empties what hung on the answers that `part` changes (`dependents` of the record kind). It stays if there was no such
 * answer before. "Other" is another one each time it is given.
 */
export function outdatedBy<T extends object>(
  part: Partial<T>,
  answers: Partial<T>,
  { mergeRules: { dependents = [] } }: Pick<RecordKind, 'mergeRules'>,
): Partial<T> {
  const valueIn = (from: Partial<T>, field: string) => comparable(from[field as keyof T]);
  const isOther = (field: string) => {
    const value = valueIn(part, field);
    return field in part && (value !== valueIn(answers, field) || value.includes('"Other"'));
  };
  const outdated = dependents.flatMap(([of, dependent]) =>
    of.some(isOther) && of.some((field) => valueIn(answers, field)) ? dependent : [],
  );
  return Object.fromEntries(outdated.map((field) => [field, null])) as Partial<T>;
}
