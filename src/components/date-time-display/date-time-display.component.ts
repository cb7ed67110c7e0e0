import { Component, input, output } from '@angular/core';

import { type Moment } from '@/core/dates/time';

/** A day and a time of day, chosen in a calendar with a clock. */
@Component({ selector: 'app-date-time-display', template: '' })
export class DateTimeDisplayComponent {
  readonly label = input('');
  readonly minTime = input<Moment>();
  readonly maxTime = input<Moment>();
  readonly timestamp = input<Moment | null>();
  readonly defaultDayTimestamp = input<Moment>();
  readonly changed = output<Moment>();
}
