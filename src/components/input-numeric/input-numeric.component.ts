import { Component, input, output } from '@angular/core';
import { type FormGroup } from '@angular/forms';

/** A number, cut to its limits while it is typed. */
@Component({ selector: 'app-input-numeric', template: '' })
export class InputNumericComponent {
  readonly formGroup = input.required<FormGroup>();
  readonly name = input.required<string>();
  readonly label = input('');
  readonly storedValue = input<number | null>();
  readonly maxWholeDigits = input<number>();
  readonly maxFractionalDigits = input(0);
  readonly valueUpdated = output<number | null>();

  setFocus(): void {
    throw new Error('Not built yet');
  }
}
