import { Directive, input, numberAttribute, output } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';

import { FormField } from '@/components/form-field/form-field';

/** A text that the page judges itself: it only hears what is typed, and first what was stored. */
@Directive()
export abstract class TextField extends FormField {
  readonly label = input('');
  readonly name = input.required<string>();
  readonly maxLength = input.required({ transform: numberAttribute });
  /** Whether the form can't be saved without it. */
  readonly required = input(true);
  readonly storedValue = input<string | null>();
  readonly valueUpdated = output<string | null | undefined>();

  protected readonly control = new FormControl<string | null | undefined>('', Validators.required);

  protected override onInit() {
    this.reportChanges(this.control, (text) => this.valueUpdated.emit(text));
    this.control.setValue(this.storedValue());
  }
}
