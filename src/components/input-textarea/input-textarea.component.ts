import { Component, input, output } from '@angular/core';

/** A text that grows with what is written. */
@Component({ selector: 'app-input-textarea', template: '' })
export class InputTextareaComponent {
  readonly label = input('');
  readonly name = input.required<string>();
  readonly maxLength = input.required<number>();
  readonly storedValue = input<string | null>();
  readonly valueUpdated = output<string | null | undefined>();
}
