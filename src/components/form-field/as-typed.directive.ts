import { Directive } from '@angular/core';

/** Stops the phone from correcting or completing what is typed. */
@Directive({
  selector: 'input[asTyped], textarea[asTyped]',
  host: { autocapitalize: 'off', autocomplete: 'off', autocorrect: 'off', spellcheck: 'false' },
})
export class AsTypedDirective {}
