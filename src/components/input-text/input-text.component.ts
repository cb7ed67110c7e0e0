import { Component, input, output } from '@angular/core';

/** One line of text. */
@Component({ selector: 'app-input-text', template: '' })
export class InputTextComponent {
  readonly label = input('');
  readonly name = input.required<string>();
  readonly maxLength = input.required<number>();
  readonly storedValue = input<string | null>();
  readonly valueUpdated = output<string | null | undefined>();
}
