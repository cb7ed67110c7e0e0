import { Component, input, output } from '@angular/core';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';

/** In days. */
@Component({
  selector: 'app-meat-withholding',
  imports: [InputNumericComponent],
  template: `
    <app-input-numeric
      label="Meat Withholding (Days)"
      maxWholeDigits="3"
      [value]="value()"
      (valueChange)="valueChange.emit($event)"
    />
  `,
})
export class MeatWithholdingComponent {
  readonly value = input<number | null>();
  readonly valueChange = output<number | null>();
}
