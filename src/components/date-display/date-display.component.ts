import { Component, computed } from '@angular/core';

import { formatDate } from '@/core/dates/format';
import { addMonths, type Day, type Moment } from '@/core/dates/time';
import { type DayChoice } from '@/navigation/modals';

import { DateBoxComponent } from './date-box.component';
import { DateField } from './date-field';

/** A day, chosen in a calendar, that lies at most a month ahead. */
@Component({
  selector: 'app-date-display',
  imports: [DateBoxComponent],
  template: `
    <app-date-box
      [label]="label()"
      [date]="displayDateString()"
      [spoken]="spoken()"
      (tapped)="showCalendar()"
    />
  `,
})
export class DateDisplayComponent extends DateField<Day> {
  /** Some screen readers take "02/01" for the first of February. */
  protected readonly spoken = computed(() => formatDate(this.value(), 'dddd D MMMM YYYY'));

  protected override format(time: Moment) {
    return formatDate(time, 'DD/MM/YYYY');
  }

  protected override ask(choice: DayChoice) {
    const maxTime = choice.maxTime || addMonths(this.clock.now().today, 1);
    return this.navigationService.openModal('DateOnlyPickerModalPage', { ...choice, maxTime });
  }
}
