import { type FormControl, Validators } from '@angular/forms';

/** "Other" and "New" say nothing by themselves: with them a description must be given, with other answers it goes. */
export function needDescription(description: FormControl<string | null>, needed: boolean) {
  if (needed) {
    description.addValidators(Validators.required);
  } else {
    description.removeValidators(Validators.required);
    description.setValue('');
  }
  description.updateValueAndValidity();
}
