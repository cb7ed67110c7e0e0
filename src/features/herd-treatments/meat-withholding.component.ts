import { Component, input, output } from '@angular/core';
import { type FormGroup } from '@angular/forms';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';

/** For how many days the meat of treated animals is withheld. */
@Component({
  selector: 'app-meat-withholding',
  imports: [InputNumericComponent],
  template: `
    <app-input-numeric
      label="Meat Withholding (Days)"
      name="meatWithholdingPeriod"
      maxWholeDigits="2"
      [formGroup]="formGroup()"
      [storedValue]="storedMeatWithholdingPeriod()"
      (valueUpdated)="meatWithholdingUpdated.emit($event)"
    />
  `,
})
export class MeatWithholdingComponent {
  readonly formGroup = input.required<FormGroup>();
  readonly storedMeatWithholdingPeriod = input<number | null>();
  readonly meatWithholdingUpdated = output<number | null>();
}
