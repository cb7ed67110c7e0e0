import { Component, inject, input, model } from '@angular/core';
import { type FormGroup } from '@angular/forms';

import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { type OptionList } from '@/components/option-list/option-list';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { Clock } from '@/core/dates/clock';
import { type HalfDay, type Moment } from '@/core/dates/time';

import { ageOptions, type EnteredOutcome, needsAge } from './outcome';

/** Asks what became of an animal, and when. */
@Component({
  selector: 'app-outcome-fields',
  imports: [DateAmPmDisplayComponent, OptionListComponent],
  template: `
    <app-option-list
      [list]="options()"
      [formGroup]="formGroup()"
      (valueUpdated)="enter({ outcome: $event ?? '' })"
      (otherDescriptionUpdated)="enter({ detail: $event })"
    />
    @if (needsAge(outcome().outcome)) {
      <app-option-list
        [list]="ageOptions"
        [formGroup]="formGroup()"
        (valueUpdated)="enter({ age: $event })"
      />
    }
    <app-date-ampm-display
      dateLabel="Outcome Date"
      [formGroup]="formGroup()"
      [dateValue]="outcome().date ?? proposedDate()"
      [minDate]="earliest()"
      [maxDate]="today"
      [showAmPm]="false"
      (dateUpdated)="enter({ date: $event })"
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
  readonly formGroup = input.required<FormGroup>();
  readonly proposedDate = input.required<HalfDay>();
  readonly earliest = input<Moment>(0);
  readonly outcome = model.required<EnteredOutcome>();

  protected readonly ageOptions = ageOptions;
  protected readonly needsAge = needsAge;
  protected readonly today = inject(Clock).now().halfDay;

  protected enter(part: Partial<EnteredOutcome>) {
    this.outcome.update((outcome) => ({ ...outcome, ...part }));
  }
}
