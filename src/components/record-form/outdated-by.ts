import { comparable } from '@/records/merge/fields';
import { type RecordKind } from '@/records/record-kind';

/**
 * Empties those of the entered `answers` that hung on what `part` changes (`dependents` of the record kind). They stay if
 * there was no such answer before. "Other" is another one each time it is given.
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
  const entered = outdated.filter((field) => field in answers);
  return Object.fromEntries(entered.map((field) => [field, null])) as Partial<T>;
}
