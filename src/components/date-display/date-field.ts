/*
 * Holds what date fields share: the inputs, the text on display and the way from a tap to a
 * reported date. `showCalendar` gathers label, value and limits, hands them to the subclass's
 * `ask` and emits the answer. The subclass decides through `format` and `ask` how a date is
 * written and which picker opens.
 */
import { computed, Directive, inject, input, output } from '@angular/core';

import { Clock } from '@/core/dates/clock';
import { type Moment } from '@/core/dates/time';
import { type ChosenMoment, type DayChoice } from '@/navigation/modals';
import { NavigationService } from '@/navigation/navigation.service';

/** Shows a date and asks for another. The page keeps the value: the field only reports the new one. */
@Directive()
export abstract class DateField<T extends Moment = Moment> {
  readonly label = input('');
  /** `undefined` or 0: no limit. */
  readonly minTime = input<Moment>();
  readonly maxTime = input<Moment | 'today'>();
  readonly value = input<Moment | null>();
  readonly valueChange = output<T>();

  protected readonly clock = inject(Clock);
  protected readonly navigationService = inject(NavigationService);
  protected readonly displayDateString = computed(() => {
    const time = this.value();
    // `null`, `undefined` and 0 all count as no date and show an empty text.
    return time ? this.format(time) : '';
  });

  protected abstract format(time: Moment): string;
  protected abstract ask(choice: DayChoice): Promise<ChosenMoment<T> | undefined>;

  async showCalendar() {
    const latest = this.maxTime();
    const chosen = await this.ask({
      label: this.label(),
      timestamp: this.value() ?? undefined,
      minTime: this.minTime(),
      maxTime: latest === 'today' ? this.clock.now().tomorrow - 1 : latest,
    });
    // If the picker gives no answer, nothing is reported and the page's value stands.
    if (chosen) this.valueChange.emit(chosen.selectedTimestamp);
  }
}
