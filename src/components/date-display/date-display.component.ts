import { Component, input, output } from '@angular/core';

import { type Moment } from '@/core/dates/time';

/** A day, chosen in a calendar. */
@Component({ selector: 'app-date-display', template: '' })
export class DateDisplayComponent {
  readonly label = input('');
  readonly minTime = input<Moment>();
  readonly maxTime = input<Moment>();
  readonly timestamp = input<Moment | null>();
  readonly changed = output<Moment>();
}
