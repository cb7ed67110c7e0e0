import { Component, input, output } from '@angular/core';
import { type FormGroup } from '@angular/forms';

import { type SelectButton } from './select-button';

/** One answer among a few, with a description when the answer is "Other". */
@Component({ selector: 'app-select-button-list', template: '' })
export class SelectButtonListComponent {
  readonly formGroup = input.required<FormGroup>();
  readonly formControlBaseName = input<string>();
  readonly buttonRows = input.required<SelectButton[][]>();
  readonly baseLabel = input<string>();
  readonly defaultValue = input<string | null | undefined>('');
  readonly required = input(false);
  readonly otherDescriptionLabel = input<string>();
  readonly valueUpdated = output<string | null>();
  readonly otherDescriptionUpdated = output<string | null>();
}
