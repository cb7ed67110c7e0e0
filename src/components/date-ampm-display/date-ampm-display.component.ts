import { Component, computed, input, output } from '@angular/core';

import { ChoiceRowComponent } from '@/components/choice-row/choice-row.component';
import { DateDisplayComponent } from '@/components/date-display/date-display.component';
import { SelectButton } from '@/components/select-button-list/select-button';
import { followClock } from '@/core/dates/follow-clock';
import { afternoonOf, type HalfDay, halfDayOfDate, isAfternoon, type Moment } from '@/core/dates/time';

/** The date of a record: a day and, unless `showAmPm` is false, the half of it. */
@Component({
  selector: 'app-date-ampm-display',
  imports: [ChoiceRowComponent, DateDisplayComponent],
  template: `
    <app-date-display
      [label]="label()"
      [value]="value()"
      [minTime]="minDate()"
      [maxTime]="latest() || maxDate()"
      (valueChange)="chooseDay($event)"
    />
    @if (showAmPm()) {
      <app-choice-row [options]="halves()" [value]="half()" (chosen)="choose(shown(), $event)" />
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
export class DateAmPmDisplayComponent {
  readonly label = input('');
  readonly value = input<Moment | null>();
  readonly minDate = input<Moment>(0);
  /** The day, with both of its halves. */
  readonly maxDate = input<Moment | 'today'>();
  /** The last half-day that can be chosen. */
  readonly latest = input<HalfDay | null>();
  readonly showAmPm = input(true);
  readonly valueChange = output<HalfDay>();

  private readonly now = followClock();
  protected readonly shown = computed(() => this.value() || this.now().halfDay);
  protected readonly half = computed(() => (isAfternoon(this.shown()) ? 'pm' : 'am'));
  protected readonly halves = computed(() => [
    ...(this.isOnlyPm(this.value()) ? [] : [new SelectButton('am', 'AM')]),
    ...(this.isOnlyAm(this.value()) ? [] : [new SelectButton('pm', 'PM')]),
  ]);

  /** Keeps the half, unless it is an afternoon to come and only what was done is asked for. */
  protected chooseDay(day: Moment) {
    const isToCome = this.maxDate() === 'today' && afternoonOf(day) > this.now().time;
    this.choose(day, isToCome ? 'am' : this.half());
  }

  protected choose(day: Moment, half: string) {
    const isPm = this.showAmPm() && !this.isOnlyAm(day) && (half === 'pm' || this.isOnlyPm(day));
    this.valueChange.emit(halfDayOfDate(day, isPm));
  }

  /** If the earliest half-day is an afternoon, the morning of that day can't be chosen. */
  private isOnlyPm(day: Moment | null | undefined): boolean {
    return !!day && !!this.minDate() && this.minDate() === halfDayOfDate(day, true);
  }

  private isOnlyAm(day: Moment | null | undefined): boolean {
    const latest = this.latest();
    return !!day && !!latest && latest < halfDayOfDate(day, true);
  }
}
