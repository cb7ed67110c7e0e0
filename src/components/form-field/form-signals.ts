import { type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { type AbstractControl } from '@angular/forms';
import { map } from 'rxjs';

/**
 * Whether a form can be sent on. Fields join their page's form and leave it on their own, so a page asks this
 * signal instead of the form: it is told of every change.
 */
export function validityOf(form: AbstractControl): Signal<boolean> {
  return toSignal(form.events.pipe(map(() => form.valid)), { initialValue: form.valid });
}

export function valueOf<T>(control: AbstractControl<T>): Signal<T> {
  return toSignal(control.valueChanges, { initialValue: control.value });
}
