import { Directive, input, numberAttribute, output } from '@angular/core';

/** What the fields for texts have in common. */
@Directive()
export abstract class TextField {
  readonly label = input('');
  readonly maxLength = input.required({ transform: numberAttribute });
  readonly required = input(true);
  readonly value = input<string | null>();
  readonly valueChange = output<string>();
}
