/*
 * Adapts an `OptionList` to the list of select buttons. Label, rows and flags are read from the
 * one `list` object, while the answer and its description pass through in both directions and are
 * stored by the parent.
 */
import { Component, computed, input, output } from '@angular/core';

import { optionsOf } from '@/components/select-button-list/select-button';
import { SelectButtonListComponent } from '@/components/select-button-list/select-button-list.component';

import { type OptionList } from './option-list';

/** Shows an `OptionList`. */
@Component({
  selector: 'app-option-list',
  imports: [SelectButtonListComponent],
  template: `
    <app-select-button-list
      [label]="list().label"
      [buttonRows]="buttonRows()"
      [required]="list().required ?? false"
      [otherLabel]="list().otherLabel"
      [value]="value()"
      [description]="description()"
      (valueChange)="valueChange.emit($event)"
      (descriptionChange)="descriptionChange.emit($event)"
    />
  `,
})
export class OptionListComponent {
  readonly list = input.required<OptionList>();
  /**
   * Belongs to the parent: a tap is only reported, and shows here when it comes back.
   */
  readonly value = input<string | null>();
  readonly valueChange = output<string>();
  /** The description of "Other". */
  readonly description = input<string | null>();
  readonly descriptionChange = output<string>();

  /**
   * Depends on the list alone, so a new answer or a letter typed in the description doesn't build
   * the rows again.
   */
  protected readonly buttonRows = computed(() => this.list().rows.map(optionsOf));
}
