import { type Signal, type WritableSignal } from '@angular/core';

/** A field that was emptied leaves null. */
export type Fields<T> = { [Field in keyof T]-?: T[Field] | null | undefined };

/**
 * Reads and writes each answer by itself: `[(value)]="fields.method"`. The values are stored in `answers` only. `derive`
 * returns all answers after a change, with those emptied that are no longer asked for.
 */
export function fieldsOf<T extends object>(
  answers: WritableSignal<T>,
  derive: (answers: T) => T = (answers) => answers,
): Fields<T> {
  return fieldsThrough(answers, (answer) => answers.update((before) => derive({ ...before, ...answer })));
}

/** The same, but `take` receives each new value. */
export function fieldsThrough<T extends object>(
  answers: Signal<T>,
  take: (answer: Partial<T>) => void,
): Fields<T> {
  return new Proxy({} as Fields<T>, {
    get: (_, field) => answers()[field as keyof T],
    set(_, field, value) {
      take({ [field]: value } as Partial<T>);
      return true;
    },
  });
}

/**
 * As they are saved, or "Warts " and "Warts" would be two diseases. Notes stay as they were written. So does what nobody has
 * changed `before` the save: it would count as changed, and replace what others have made of it meanwhile.
 */
export function trimmed<T extends object>(answers: T, before: Partial<T> = {}): T {
  const isTyped = (field: string, value: unknown): value is string =>
    typeof value === 'string' && field !== 'notes' && value !== before[field as keyof T];
  const saved = ([field, value]: [string, unknown]) => [field, isTyped(field, value) ? value.trim() : value];
  return Object.fromEntries(Object.entries(answers).map(saved)) as T;
}

/** 0 is an answer too. */
export function areAnswered<T>(answers: T, fields: readonly (keyof T)[]): boolean {
  return fields.every((field) => (answers[field] ?? '') !== '');
}
