import { Directive } from '@angular/core';

/** Names, numbers and notes from the shed stay as they were typed: the phone neither corrects nor completes them. */
@Directive({
  selector: 'input[asTyped], textarea[asTyped]',
  host: { autocapitalize: 'off', autocomplete: 'off', autocorrect: 'off', spellcheck: 'false' },
})
export class AsTypedDirective {}
