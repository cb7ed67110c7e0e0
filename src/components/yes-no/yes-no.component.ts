import { Component, computed, input, output } from '@angular/core';
import { type FormGroup } from '@angular/forms';

import { SelectButton } from '@/components/select-button-list/select-button';
import { SelectButtonListComponent } from '@/components/select-button-list/select-button-list.component';

@Component({
  selector: 'app-yes-no',
  imports: [SelectButtonListComponent],
  template: `
    <app-select-button-list
      [formGroup]="formGroup()"
      [formControlBaseName]="formControlBaseName()"
      [baseLabel]="baseLabel()"
      [buttonRows]="buttonRows()"
      [required]="required()"
      [defaultValue]="defaultValue()"
      (valueUpdated)="valueUpdated.emit($event)"
    />
  `,
})
export class YesNoComponent {
  readonly formGroup = input.required<FormGroup>();
  readonly formControlBaseName = input<string>();
  readonly baseLabel = input<string>();
  readonly required = input(false);
  readonly defaultValue = input<string | null>();
  readonly showNoButtonOnLeft = input(true);
  readonly valueUpdated = output<string | null>();

  protected readonly buttonRows = computed(() => {
    const answers = [new SelectButton('No'), new SelectButton('Yes')];
    return [this.showNoButtonOnLeft() ? answers : answers.reverse()];
  });
}
