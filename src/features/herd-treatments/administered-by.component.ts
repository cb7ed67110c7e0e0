import { Component, input, output } from '@angular/core';

import { ChoiceRowComponent } from '@/components/choice-row/choice-row.component';
import { SelectButton } from '@/components/select-button-list/select-button';

@Component({
  selector: 'app-administered-by',
  imports: [ChoiceRowComponent],
  host: { role: 'group', 'aria-label': 'Administered By, required' },
  template: `
    <span class="label" aria-hidden="true">Administered By</span>
    <app-choice-row [options]="options" [value]="value()" (chosen)="valueChange.emit($event)" />
  `,
})
export class AdministeredByComponent {
  readonly value = input<string | null>();
  readonly valueChange = output<string>();
  protected readonly options = [new SelectButton('Farm'), new SelectButton('Vet')];
}
