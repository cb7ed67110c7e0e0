import { Component, computed, input, output } from '@angular/core';

import { DateTimeDisplayComponent } from '@/components/date-time-display/date-time-display.component';
import { YesNoComponent } from '@/components/yes-no/yes-no.component';
import { followClock } from '@/core/dates/follow-clock';
import { addDays, addMonths, type Day } from '@/core/dates/time';
import { type ExtendedMilkCoolingMilking } from '@/records/mhc-month-data';

import { latestTime } from './extended-milk-cooling';
import { ReadingComponent } from './reading.component';

/** The times and temperatures of one milking. The other fields appear after the start was entered. */
@Component({
  selector: 'app-extended-milk-cooling-milking',
  imports: [DateTimeDisplayComponent, ReadingComponent, YesNoComponent],
  template: `
    @let milking = milkingModel();
    <app-date-time-display
      label="Time at Start of Milking"
      [minTime]="monthTimestamp()"
      [maxTime]="latest()"
      [defaultDayTimestamp]="proposedDay()"
      [value]="milking.startTime"
      (valueChange)="entered.emit({ startTime: $event })"
    />
    @if (milking.startTime) {
      <app-yes-no
        label="Is there any milk in the vat?"
        [value]="milking.milkInVat ? 'Yes' : 'No'"
        (valueChange)="entered.emit($event === 'Yes' ? { milkInVat: true } : noMilk)"
      />
      <div class="pair">
        @if (milking.milkInVat) {
          <app-reading
            label="Milk in Vat (°C)"
            [value]="milking.milkInVatTemp"
            (valueChange)="entered.emit({ milkInVatTemp: $event })"
          />
        }
        <app-reading
          label="Last Cups Off (°C)"
          [value]="milking.lastCupsOffTemp"
          (valueChange)="entered.emit({ lastCupsOffTemp: $event })"
        />
      </div>
      <app-date-time-display
        label="Time at End of Milking"
        [minTime]="monthTimestamp()"
        [maxTime]="latest()"
        [defaultDayTimestamp]="milking.startTime"
        [value]="milking.endTime"
        (valueChange)="entered.emit({ endTime: $event })"
      />
      <!-- Creates a new field for a reading that is taken at another time. -->
      @for (isLong of [isLong()]; track isLong) {
        <app-reading
          hint="6°C or below"
          [label]="isLong ? '6 Hours After Milking Started (°C)' : '2 Hours After Milking Finishes (°C)'"
          [value]="milking.lastReadingTemp"
          (valueChange)="entered.emit({ lastReadingTemp: $event })"
        />
      }
    }
  `,
  styles: `
    :host,
    .pair {
      display: grid;
      gap: var(--gap-3);
    }
    .pair {
      grid-template-columns: repeat(auto-fit, minmax(min(9rem, 100%), 1fr));
    }
  `,
})
export class ExtendedMilkCoolingMilkingComponent {
  readonly milkingModel = input.required<ExtendedMilkCoolingMilking>();
  readonly monthTimestamp = input.required<Day>();
  /** Longer than four hours. */
  readonly isLong = input.required<boolean>();
  readonly entered = output<Partial<ExtendedMilkCoolingMilking>>();

  protected readonly noMilk = { milkInVat: false, milkInVatTemp: null };
  private readonly now = followClock();
  protected readonly latest = computed(() => latestTime(this.monthTimestamp(), this.now()));
  protected readonly proposedDay = computed(() =>
    Math.min(this.now().today, addDays(addMonths(this.monthTimestamp(), 1), -1)),
  );
}
