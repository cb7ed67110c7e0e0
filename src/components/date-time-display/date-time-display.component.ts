import { Component, input } from '@angular/core';

import { DateBoxComponent } from '@/components/date-display/date-box.component';
import { DateField } from '@/components/date-display/date-field';
import { formatPhoneDate } from '@/core/dates/format';
import { type Moment } from '@/core/dates/time';
import { type DayChoice } from '@/navigation/modals';

/** A day and a time of day, as the phone's own clock shows them. */
@Component({
  selector: 'app-date-time-display',
  imports: [DateBoxComponent],
  template: `<app-date-box [label]="label()" [date]="displayDateString()" (tapped)="showCalendar()" />`,
})
export class DateTimeDisplayComponent extends DateField {
  /** The day to open on while nothing is chosen. */
  readonly defaultDayTimestamp = input<Moment>();

  protected override format(time: Moment) {
    return formatPhoneDate(time, 'ddd D MMM h:mm A');
  }

  protected override ask(choice: DayChoice) {
    const defaultDayTimestamp = this.defaultDayTimestamp();
    return this.navigationService.openModal('DatePickerModalPage', { ...choice, defaultDayTimestamp });
  }
}
