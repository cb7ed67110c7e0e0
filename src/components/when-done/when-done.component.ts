import { Component, computed, input, output } from '@angular/core';

import { ChoiceRowComponent } from '@/components/choice-row/choice-row.component';
import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { SelectButton } from '@/components/select-button-list/select-button';
import { followClock } from '@/core/dates/follow-clock';
import { formatDate } from '@/core/dates/format';
import { afternoonOf, dayOf, type HalfDay, type Moment, type Now } from '@/core/dates/time';

/** `undefined` once the planned half-day is over: it may have been done then, or just now. */
export function proposedWhen<T extends Moment>(planned: T, now: Now): T | undefined {
  return planned < now.halfDay ? undefined : planned;
}

/** Asks in which half-day something planned was done. */
@Component({
  selector: 'app-when-done',
  imports: [ChoiceRowComponent, DateAmPmDisplayComponent],
  template: `
    @if (isOpen()) {
      <app-choice-row [options]="options()" [value]="chosen()" (chosen)="choose($event)" />
    }
    <app-date-ampm-display
      [label]="value() ? 'Date' : 'Another Date'"
      [value]="value()"
      [minDate]="minDate()"
      [maxDate]="maxDate()"
      [showAmPm]="!!value()"
      (valueChange)="take($event)"
    />
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--gap-4);
    }
  `,
})
export class WhenDoneComponent {
  readonly planned = input.required<Moment>();
  readonly minDate = input<Moment>(0);
  readonly maxDate = input<Moment | 'today'>();
  /** `undefined` until the user has chosen. */
  readonly value = input<Moment>();
  readonly valueChange = output<HalfDay>();

  private readonly now = followClock();
  protected readonly isOpen = computed(() => !proposedWhen(this.planned(), this.now()));
  protected readonly options = computed(() => [
    // Keeps the date in one line.
    new SelectButton(
      'planned',
      `Planned: ${formatDate(this.planned(), 'ddd D MMM A').replaceAll(' ', '\u00a0')}`,
    ),
    new SelectButton('now', 'Now'),
  ]);
  protected readonly chosen = computed(() => {
    if (this.value() === this.planned()) return 'planned';
    return this.value() === this.now().halfDay ? 'now' : '';
  });

  protected choose(option: string) {
    this.valueChange.emit(option === 'now' ? this.now().halfDay : (this.planned() as HalfDay));
  }

  /** First fills in the later half of another day that has begun: milk is rather withheld too long. */
  protected take(date: HalfDay) {
    const latest = Math.min(afternoonOf(date), this.now().halfDay) as HalfDay;
    const isSameDay = dayOf(date) === dayOf(this.value() ?? 0);
    this.valueChange.emit(isSameDay ? date : latest);
  }
}
