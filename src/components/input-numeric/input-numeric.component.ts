import { Component, type ElementRef, input, numberAttribute, output, viewChild } from '@angular/core';

import { platformName } from '@/platform/phone';

import { TypedNumberDirective } from './typed-number.directive';

/** A field for a number, with a message when it has too many digits. */
@Component({
  selector: 'app-input-numeric',
  imports: [TypedNumberDirective],
  template: `
    <label class="field">
      <span class="caption">{{ label() }}</span>
      <input
        #field
        #number="typedNumber"
        [typedNumber]="value()"
        [maxWholeDigits]="maxWholeDigits()"
        [maxFractionalDigits]="maxFractionalDigits()"
        [attr.aria-required]="required()"
        (typed)="valueChange.emit($event ? +$event : null)"
      />
    </label>
    @if (number.fault(); as fault) {
      <p class="hint wrong" role="alert">{{ fault }}</p>
    }
  `,
})
export class InputNumericComponent {
  readonly label = input('');
  readonly required = input(true);
  readonly value = input<number | null>();
  readonly maxWholeDigits = input<number | undefined, unknown>(undefined, { transform: numberAttribute });
  readonly maxFractionalDigits = input(0, { transform: numberAttribute });
  readonly valueChange = output<number | null>();

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  /** Moves the cursor into the field. Not on iOS, where the keyboard wouldn't open. */
  setFocus() {
    if (platformName() !== 'ios') this.field().nativeElement.focus();
  }
}
