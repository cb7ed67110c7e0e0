import { Component, input, model } from '@angular/core';

import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { type OptionList } from '@/components/option-list/option-list';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { type HalfDay, type Moment } from '@/core/dates/time';

import { ageOptions, type EnteredOutcome, withAnswer } from './outcome';

@Component({
  selector: 'app-outcome-fields',
  imports: [DateAmPmDisplayComponent, OptionListComponent],
  template: `
    <app-option-list
      [list]="options()"
      [value]="value().outcome"
      (valueChange)="enter({ outcome: $event })"
      [description]="value().detail"
      (descriptionChange)="enter({ detail: $event })"
    />
    @if (value().age) {
      <app-option-list [list]="ageOptions" [value]="value().age" (valueChange)="enter({ age: $event })" />
    }
    <app-date-ampm-display
      label="Outcome Date"
      [value]="value().date ?? proposedDate()"
      [minDate]="earliest()"
      maxDate="today"
      [showAmPm]="false"
      (valueChange)="enter({ date: $event })"
    />
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class OutcomeFieldsComponent {
  readonly options = input.required<OptionList>();
  readonly proposedDate = input.required<HalfDay>();
  readonly earliest = input<Moment>(0);
  readonly value = model.required<EnteredOutcome>();

  protected readonly ageOptions = ageOptions;

  protected enter(part: Partial<EnteredOutcome>) {
    this.value.update((entered) => withAnswer(entered, part));
  }
}
