import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { FormControl, type FormGroup, Validators } from '@angular/forms';

import { ChoiceRowComponent } from '@/components/choice-row/choice-row.component';
import { DateDisplayComponent } from '@/components/date-display/date-display.component';
import { FormField } from '@/components/form-field/form-field';
import { SelectButton } from '@/components/select-button-list/select-button';
import { Clock } from '@/core/dates/clock';
import { addMonths, type HalfDay, halfDayOfDate, isAfternoon, type Moment } from '@/core/dates/time';

/** The date of a record: a day and, unless `showAmPm` is false, the half of it. */
@Component({
  selector: 'app-date-ampm-display',
  imports: [ChoiceRowComponent, DateDisplayComponent],
  template: `
    <app-date-display
      [label]="dateLabel() ?? ''"
      [timestamp]="selectedDate()"
      [minTime]="minDate()"
      [maxTime]="latest()"
      (changed)="onDateChanged($event)"
    />
    @if (showAmPm()) {
      <app-choice-row [options]="halves()" [value]="half()" (chosen)="amPmControl.setValue($event)" />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: end;
      gap: var(--gap-2);
    }
    :host > * {
      flex: 1 0 0;
      min-width: max-content;
    }
  `,
})
export class DateAmPmDisplayComponent extends FormField {
  readonly formGroup = input.required<FormGroup>();
  readonly dateLabel = input<string>();
  readonly dateValue = input<Moment | null>();
  readonly minDate = input<Moment>(0);
  readonly maxDate = input<Moment>();
  readonly showAmPm = input(true);
  readonly dateUpdated = output<HalfDay>();

  private readonly started = inject(Clock).now().halfDay;
  protected readonly half = signal<string | null>(null);
  protected amPmControl = new FormControl<string | null>(null, Validators.required);
  /** The day on the screen is the day that is reported, also after the page has changed it. */
  protected readonly selectedDate = linkedSignal<Moment>(() => this.dateValue() || this.started);
  /** Where the afternoon is the earliest half-day, the morning of that day can't be chosen. */
  private readonly isOnlyPm = computed(
    () => this.minDate() > 0 && this.minDate() === halfDayOfDate(this.selectedDate(), true),
  );
  protected readonly halves = computed(() => [
    ...(this.isOnlyPm() ? [] : [new SelectButton('am', 'AM')]),
    new SelectButton('pm', 'PM'),
  ]);
  protected readonly latest = computed(() => this.maxDate() || addMonths(this.started, 1));

  protected override onInit() {
    const ofThePage = this.formGroup().get('amPm');
    if (ofThePage) {
      this.amPmControl = ofThePage as FormControl<string | null>;
    } else {
      this.amPmControl.setValue(isAfternoon(this.selectedDate()) ? 'pm' : 'am');
      this.formGroup().addControl('amPm', this.amPmControl);
    }
    this.half.set(this.amPmControl.value);
    this.reportChanges(this.amPmControl, (half) => {
      this.half.set(half);
      this.handleChange();
    });
    if (!this.dateValue()) this.handleChange();
  }

  protected onDateChanged(day: Moment) {
    this.selectedDate.set(day);
    if (this.showAmPm() && this.isOnlyPm() && this.half() === 'am') this.amPmControl.setValue('pm');
    else this.handleChange();
  }

  private handleChange() {
    const isPm = this.showAmPm() && this.half() === 'pm';
    this.dateUpdated.emit(halfDayOfDate(this.selectedDate(), isPm));
  }
}
