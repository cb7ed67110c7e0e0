import { Component, computed, input, output } from '@angular/core';
import { type FormGroup } from '@angular/forms';

import { optionsOf } from '@/components/select-button-list/select-button';
import { SelectButtonListComponent } from '@/components/select-button-list/select-button-list.component';

import { type OptionList } from './option-list';

/** Asks any question that is written down as an `OptionList`. */
@Component({
  selector: 'app-option-list',
  imports: [SelectButtonListComponent],
  template: `
    <app-select-button-list
      [formGroup]="formGroup()"
      [formControlBaseName]="list().name"
      [baseLabel]="list().label"
      [buttonRows]="buttonRows()"
      [required]="list().required ?? false"
      [defaultValue]="stored() || list().defaultValue"
      [otherDescriptionLabel]="list().otherLabel"
      (valueUpdated)="valueUpdated.emit($event)"
      (otherDescriptionUpdated)="otherDescriptionUpdated.emit($event)"
    />
  `,
})
export class OptionListComponent {
  readonly list = input.required<OptionList>();
  readonly formGroup = input.required<FormGroup>();
  /** The answer of the record that is being changed. */
  readonly stored = input<string | null>();
  readonly valueUpdated = output<string | null>();
  readonly otherDescriptionUpdated = output<string | null>();

  protected readonly buttonRows = computed(() => this.list().rows.map(optionsOf));
}
