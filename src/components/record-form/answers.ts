import { type Signal, type WritableSignal } from '@angular/core';

/** A field that was emptied leaves null. */
export type Fields<T> = { [Field in keyof T]-?: T[Field] | null | undefined };

/**
 * Each answer by itself, for `[(value)]="fields.method"`. They stand in `answers` only. `settle` says what an answer
 * makes of the others: one whose question has gone is taken back.
 */
export function fieldsOf<T extends object>(
  answers: WritableSignal<T>,
  settle: (answers: T) => T = (answers) => answers,
): Fields<T> {
  return fieldsThrough(answers, (answer) => answers.update((before) => settle({ ...before, ...answer })));
}

/** The same where answers take another way than back into their signal. */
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

/** 0 is an answer too. */
export function areAnswered<T>(answers: T, fields: readonly (keyof T)[]): boolean {
  return fields.every((field) => (answers[field] ?? '') !== '');
}
