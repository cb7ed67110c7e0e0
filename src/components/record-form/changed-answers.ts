type Fields<T> = readonly (keyof T)[];

/**
 * Answers that make sense only together: who changes one of the first has decided on all of the second, or of the
 * first where no others are named.
 */
export type Together<T> = readonly [changed: Fields<T>, decided?: Fields<T>];

/** What a person has changed on a form, so that nothing else goes over what others have saved meanwhile. */
export function changedAnswers<T extends object>(
  opened: Partial<T>,
  answers: Partial<T>,
  together: readonly Together<T>[] = [],
): Partial<T> {
  const isChanged = (field: keyof T) => textOf(answers[field]) !== textOf(opened[field]);
  const changed = (Object.keys(answers) as (keyof T)[]).filter(isChanged);
  const decided = together.flatMap(([fields, others = fields]) => (fields.some(isChanged) ? others : []));
  const fields = new Set([...changed, ...decided]);
  return Object.fromEntries([...fields].map((field) => [field, answers[field]])) as Partial<T>;
}

/** A field that was left empty may hold an empty text where the record has nothing. */
function textOf(value: unknown): string {
  return JSON.stringify(value || value === 0 || value === false ? value : null);
}
