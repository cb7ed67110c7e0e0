/*
 * Wraps the date picker for a choice of day and time. A starting moment, given or suggested, is
 * turned into a local clock time for the picker, and the text chosen is parsed back into a moment
 * for the title and the answer. The same text format is used for the start, the choice and the
 * limits, so that they can be compared.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';

import { DatePickerComponent } from '@/components/date-picker/date-picker.component';
import { DateService } from '@/core/dates/date.service';
import { formatPhoneDate } from '@/core/dates/format';
import { type Moment, onThePhone } from '@/core/dates/time';
import { OpenModal } from '@/navigation/modals';
import { Page } from '@/navigation/pages/page';

/** Picks a day and a time, in quarters of an hour and in the phone's time zone. */
@Component({
  selector: 'page-date-picker-modal',
  imports: [DatePickerComponent],
  host: { class: 'calendar' },
  template: `
    <app-date-picker
      [title]="title()"
      [(chosen)]="chosen"
      [min]="clockTime(minTime())"
      [max]="clockTime(maxTime())"
      [minuteValues]="minutes()"
      (changed)="openModal.close({ choice: 'Confirm', selectedTimestamp: time() })"
      (canceled)="openModal.close()"
    />
  `,
})
export class DatePickerModalPage extends Page {
  readonly label = input('');
  readonly timestamp = input<Moment>();
  readonly defaultDayTimestamp = input<Moment>();
  readonly minTime = input<Moment>();
  readonly maxTime = input<Moment>();
  private readonly dateService = inject(DateService);
  protected readonly openModal = inject<OpenModal<'DatePickerModalPage'>>(OpenModal);

  /**
   * Falls back to the suggestion where no timestamp is given; because of the ||, 0 counts as not
   * given.
   */
  private readonly start = computed(() => this.timestamp() || this.suggestion());
  /**
   * Loses the seconds: 14:07:42 becomes a text ending in T14:07.
   */
  protected readonly chosen = linkedSignal(() => clockTime(this.start()));
  /** The picker has no seconds: without a change, the original time is kept. */
  protected readonly time = computed(() =>
    this.chosen() === clockTime(this.start()) ? this.start() : new Date(this.chosen()).getTime(),
  );
  protected readonly title = computed(() => formatPhoneDate(this.time(), 'ddd D MMM h:mm A'));
  /**
   * Shifts the quarters so that the starting minute is among them. A start at 14:07 has an offset
   * of 7 and offers 7, 22, 37 and 52. The offset is at most 14, so the last value never passes 59.
   */
  protected readonly minutes = computed(() => {
    const offset = onThePhone(this.start()).minute % 15;
    return [0, 15, 30, 45].map((quarter) => quarter + offset);
  });

  /**
   * A default day takes precedence, and the limits are then not handed to the service.
   */
  private suggestion(): Moment {
    const day = this.defaultDayTimestamp();
    return day
      ? this.dateService.getConstrainedCurrentTimestampForSpecificDay(day)
      : this.dateService.getConstrainedCurrentTimestamp(this.minTime(), this.maxTime());
  }

  protected clockTime(limit?: Moment) {
    return limit ? clockTime(limit) : undefined;
  }
}

/**
 * The text has no offset. JavaScript reads such a date with a time as local time, which matches
 * the phone's time zone used for formatting here.
 */
function clockTime(time: Moment): string {
  return `${formatPhoneDate(time, 'YYYY-MM-DD')}T${formatPhoneDate(time, 'HH:mm')}`;
}
