import { Component } from '@angular/core';

import { formatDate } from '@/core/dates/format';
import { type Moment } from '@/core/dates/time';
import { type DayChoice } from '@/navigation/modals';

import { DateBoxComponent } from './date-box.component';
import { DateField } from './date-field';

/** A day, chosen in a calendar. */
@Component({
  selector: 'app-date-display',
  imports: [DateBoxComponent],
  template: `<app-date-box [label]="label()" [date]="displayDateString()" (opened)="showCalendar()" />`,
})
export class DateDisplayComponent extends DateField {
  protected override format(time: Moment) {
    return formatDate(time, 'DD/MM/YYYY');
  }

  protected override ask(choice: DayChoice) {
    return this.navigationService.openModal('DateOnlyPickerModalPage', choice);
  }
}
