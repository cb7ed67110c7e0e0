/*
 * Shows one number field with its caption, fault and hint, and hands on what is typed. It keeps no
 * value itself: the parent takes the text from valueChange and gives it back through value.
 */
import { Component, input, output } from '@angular/core';

import { TypedNumberDirective } from '@/components/input-numeric/typed-number.directive';

/** A temperature or time, kept as it was typed. */
@Component({
  selector: 'app-reading',
  imports: [TypedNumberDirective],
  template: `
    <label class="field">
      <span class="caption">{{ label() }}</span>
      <input
        #number="typedNumber"
        canBeNegative
        [typedNumber]="value()"
        [maxWholeDigits]="5"
        [maxFractionalDigits]="1"
        (typed)="valueChange.emit($event)"
      />
    </label>
    @if (number.fault(); as fault) {
      <p class="hint wrong" role="alert">{{ fault }}</p>
    }
    @if (hint()) {
      <p class="hint">{{ hint() }}</p>
    }
  `,
})
export class ReadingComponent {
  readonly label = input.required<string>();
  readonly hint = input<string | null>();
  readonly value = input<string | number | null>();
  /**
   * Emits text even where value came in as a number.
   */
  readonly valueChange = output<string>();
}
