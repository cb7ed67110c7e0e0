import { Component, computed, input, output } from '@angular/core';
import { type FormGroup } from '@angular/forms';

import { ChoiceRowComponent } from '@/components/choice-row/choice-row.component';
import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { optionsOf, type SelectButton } from '@/components/select-button-list/select-button';

/** So much of something, with the unit beside it where there is a choice. */
@Component({
  selector: 'app-amount',
  imports: [ChoiceRowComponent, InputNumericComponent],
  template: `
    <app-input-numeric
      [name]="name()"
      [label]="label()"
      [maxWholeDigits]="maxWholeDigits()"
      [maxFractionalDigits]="maxFractionalDigits()"
      [formGroup]="formGroup()"
      [storedValue]="amount()"
      (valueUpdated)="amountUpdated.emit($event)"
    />
    @if (units().length) {
      <app-choice-row [options]="options()" [value]="unit()" (chosen)="unitUpdated.emit($event)" />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--gap-2);
    }
    :host > * {
      flex: 1 0 0;
      min-width: min-content;
    }
  `,
})
export class AmountComponent {
  readonly formGroup = input.required<FormGroup>();
  readonly name = input('amount');
  readonly label = input('Amount');
  readonly maxWholeDigits = input(4);
  readonly maxFractionalDigits = input(2);
  readonly units = input<readonly (string | SelectButton)[]>([]);
  readonly amount = input<number | null>();
  readonly unit = input<string | null>();
  readonly amountUpdated = output<number | null>();
  readonly unitUpdated = output<string>();

  protected readonly options = computed(() => optionsOf(this.units()));
}
