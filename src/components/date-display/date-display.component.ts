import { Component, computed } from '@angular/core';

import { formatDate } from '@/core/dates/format';
import { type Moment } from '@/core/dates/time';
import { type DayChoice } from '@/navigation/modals';

import { DateBoxComponent } from './date-box.component';
import { DateField } from './date-field';

/** A day, chosen in a calendar. */
@Component({
  selector: 'app-date-display',
  imports: [DateBoxComponent],
  template: `
    <app-date-box
      [label]="label()"
      [date]="displayDateString()"
      [spoken]="spoken()"
      (opened)="showCalendar()"
    />
  `,
})
export class DateDisplayComponent extends DateField {
  /** Some voices take "02/01" for the first of February. */
  protected readonly spoken = computed(() => formatDate(this.value(), 'dddd D MMMM YYYY'));

  protected override format(time: Moment) {
    return formatDate(time, 'DD/MM/YYYY');
  }

  protected override ask(choice: DayChoice) {
    return this.navigationService.openModal('DateOnlyPickerModalPage', choice);
  }
}
