import { groupOf, comparable } from '@/records/merge/fields';

type Fields<T> = readonly (keyof T)[];

/** Who puts other answers of the first on a record has decided on all of the second: with a drug goes its plan. */
export type Decision<T> = readonly [by: Fields<T>, on: Fields<T>];

/**
 * What a person has changed of the answers with which a form was opened, and what is asked together with it: so nothing
 * else goes over what others have saved meanwhile.
 */
export function changedFields<T extends object>(
  asked: Fields<T>,
  answers: Partial<T>,
  [opened, stored]: readonly [opened: Partial<T>, stored: Partial<T>],
  decisions: readonly Decision<T>[] = [],
): (keyof T)[] {
  const isOther = (version: Partial<T>) => (field: keyof T) =>
    comparable(answers[field]) !== comparable(version[field]);
  const changed = new Set(asked.filter(isOther(opened)).flatMap((field) => groupOf(field as string)));
  const written = asked.filter((field) => changed.has(field as string));
  const decided = decisions.flatMap(([by, on]) =>
    by.some((field) => written.includes(field) && isOther(stored)(field)) ? on : [],
  );
  return [...new Set([...written, ...decided])];
}

/** What was decided with other answers than these. Where nothing had been answered yet, what stands there holds. */
export function outdatedBy<T extends object>(
  part: Partial<T>,
  answers: Partial<T>,
  decisions: readonly Decision<T>[] = [],
): (keyof T)[] {
  const isOther = (field: keyof T) => field in part && comparable(part[field]) !== comparable(answers[field]);
  return decisions.flatMap(([by, on]) =>
    by.some(isOther) && by.some((field) => comparable(answers[field])) ? on : [],
  );
}
