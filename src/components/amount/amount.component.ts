import { Component, computed, input, output } from '@angular/core';

import { ChoiceRowComponent } from '@/components/choice-row/choice-row.component';
import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { optionsOf, type SelectButton } from '@/components/select-button-list/select-button';

/** So much of something, with the unit beside it where there is a choice. */
@Component({
  selector: 'app-amount',
  imports: [ChoiceRowComponent, InputNumericComponent],
  template: `
    <app-input-numeric
      [label]="label()"
      [maxWholeDigits]="maxWholeDigits()"
      [maxFractionalDigits]="maxFractionalDigits()"
      [value]="value()"
      (valueChange)="valueChange.emit($event)"
    />
    @if (units().length) {
      <app-choice-row [options]="options()" [value]="unit()" (chosen)="unitChange.emit($event)" />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--gap-2);
    }
    /* The units stay as high as the box when something is said beneath it. */
    :host:has([role='alert']) {
      align-items: start;
    }
    :host > * {
      min-height: var(--field);
      flex: 1 0 0;
      min-width: min-content;
    }
  `,
})
export class AmountComponent {
  readonly label = input('Amount');
  readonly maxWholeDigits = input(6);
  readonly maxFractionalDigits = input(2);
  readonly value = input<number | null>();
  readonly valueChange = output<number | null>();
  readonly units = input<readonly (string | SelectButton)[]>([]);
  readonly unit = input<string | null>();
  readonly unitChange = output<string>();

  protected readonly options = computed(() => optionsOf(this.units()));
}
