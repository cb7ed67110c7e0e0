import { Component, input, output } from '@angular/core';
import { type FormGroup } from '@angular/forms';

import { type HalfDay, type Moment } from '@/core/dates/time';

/** The date of a record: a day and, unless `showAmPm` is false, the half of it. */
@Component({ selector: 'app-date-ampm-display', template: '' })
export class DateAmPmDisplayComponent {
  readonly formGroup = input.required<FormGroup>();
  readonly dateLabel = input<string>();
  readonly dateValue = input<Moment | null>();
  readonly minDate = input<Moment>(0);
  readonly maxDate = input<Moment>();
  readonly showAmPm = input(true);
  readonly dateUpdated = output<HalfDay>();
}
