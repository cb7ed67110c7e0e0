import { type WritableSignal } from '@angular/core';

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
  return new Proxy({} as Fields<T>, {
    get: (_, field) => answers()[field as keyof T],
    set(_, field, value) {
      answers.update((before) => settle({ ...before, [field]: value }));
      return true;
    },
  });
}

/** 0 is an answer too. */
export function areAnswered<T>(answers: T, fields: readonly (keyof T)[]): boolean {
  return fields.every((field) => (answers[field] ?? '') !== '');
}
