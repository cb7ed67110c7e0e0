/*
 * Wraps the date picker for a choice of a whole day. The timestamp becomes an ISO date for the
 * picker, and the date chosen is turned back into a day for both the title and the answer. A
 * change closes the dialog with that day; cancelling closes it without an answer.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';

import { DatePickerComponent } from '@/components/date-picker/date-picker.component';
import { formatDate, isoDateOf } from '@/core/dates/format';
import { dayFromIso, type Moment } from '@/core/dates/time';
import { OpenModal } from '@/navigation/modals';
import { Page } from '@/navigation/pages/page';

/** Picks a day in the farm's time zone, whatever that of the phone is. */
@Component({
  selector: 'page-date-only-picker-modal',
  imports: [DatePickerComponent],
  host: { class: 'calendar' },
  template: `
    <app-date-picker
      [title]="title()"
      [(chosen)]="chosen"
      [min]="dateOf(minTime())"
      [max]="dateOf(maxTime())"
      (changed)="openModal.close({ choice: 'Confirm', selectedTimestamp: day() })"
      (canceled)="openModal.close()"
    />
  `,
})
export class DateOnlyPickerModalPage extends Page {
  readonly label = input('');
  readonly timestamp = input.required<Moment>();
  readonly minTime = input<Moment>();
  readonly maxTime = input<Moment>();
  protected readonly openModal = inject<OpenModal<'DateOnlyPickerModalPage'>>(OpenModal);

  /**
   * Can be written by the picker, but starts again from timestamp if that input changes.
   */
  protected readonly chosen = linkedSignal(() => isoDateOf(this.timestamp()));
  protected readonly day = computed(() => dayFromIso(this.chosen()));
  protected readonly title = computed(() => formatDate(this.day(), 'ddd D MMM'));

  /**
   * A missing limit has to stay undefined, so that the picker gets no bound rather than a
   * converted one.
   */
  protected dateOf(limit?: Moment) {
    return limit ? isoDateOf(limit) : undefined;
  }
}
