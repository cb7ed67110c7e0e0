import { Component, computed, input, output } from '@angular/core';

import { SelectButton } from '@/components/select-button-list/select-button';
import { SelectButtonListComponent } from '@/components/select-button-list/select-button-list.component';

@Component({
  selector: 'app-yes-no',
  imports: [SelectButtonListComponent],
  template: `
    <app-select-button-list
      [label]="label()"
      [buttonRows]="buttonRows()"
      [required]="required()"
      [value]="value()"
      (valueChange)="valueChange.emit($event === 'Yes' ? 'Yes' : 'No')"
    />
  `,
})
export class YesNoComponent {
  readonly label = input('');
  readonly required = input(false);
  readonly showNoButtonOnLeft = input(true);
  readonly value = input<string | null>();
  readonly valueChange = output<'Yes' | 'No'>();

  protected readonly buttonRows = computed(() => {
    const answers = [new SelectButton('No'), new SelectButton('Yes')];
    return [this.showNoButtonOnLeft() ? answers : answers.reverse()];
  });
}
