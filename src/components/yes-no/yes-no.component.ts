import { Component, input, output } from '@angular/core';
import { type FormGroup } from '@angular/forms';

@Component({ selector: 'app-yes-no', template: '' })
export class YesNoComponent {
  readonly formGroup = input.required<FormGroup>();
  readonly formControlBaseName = input<string>();
  readonly baseLabel = input<string>();
  readonly required = input(false);
  readonly defaultValue = input<string | null | undefined>('');
  readonly showNoButtonOnLeft = input(true);
  readonly valueUpdated = output<string | null>();
}
