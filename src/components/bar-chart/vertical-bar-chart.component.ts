/*
 * Draws a bar for each timestamp in a grid where every calendar month from the first to the last
 * has its own column, so months without data leave a gap. Heights are measured against the highest
 * tick, which keeps bars and axis on one scale. Taps reach a listener on the host, which marks the
 * bar through `selected` and reports its timestamp and number. The selection lasts until
 * timestamps, data or the range timestamp change.
 */
import { Component, computed, input, output } from '@angular/core';

import { formatDate } from '@/core/dates/format';
import { type Moment, onTheWall } from '@/core/dates/time';

import { barSelection, tappedBar } from './bar-selection';
import { wholeNumberTicks } from './ticks';

export interface MonthBar {
  index: number;
  /**
   * The timestamp exactly as the page passed it in, number or string, so that the page can find it
   * again in its own list.
   */
  associatedKey: number | string;
  value: { t: Moment; y: number };
}

/** One bar for each month, each where it stands in the year. */
@Component({
  selector: 'app-vertical-bar-chart',
  host: { '(click)': 'tapEvent($event)' },
  template: `
    <div class="axis" aria-hidden="true">
      @for (tick of ticks(); track tick) {
        <span [style.bottom.%]="(100 * tick) / top()">{{ tick }}</span>
      }
    </div>
    @for (bar of bars(); track $index) {
      <button
        [attr.data-bar]="$index"
        [attr.aria-label]="bar.month + ': ' + bar.value"
        [attr.aria-pressed]="selected() === $index"
        [class.off]="selected() !== undefined && selected() !== $index"
        [style.grid-column]="bar.column"
      >
        <span class="room"><i [style.height.%]="(100 * bar.value) / top()"></i></span>
        <span class="month">{{ bar.month }}</span>
      </button>
    }
  `,
  styles: `
    :host {
      container-type: inline-size;
      display: grid;
      grid-template-columns: max-content;
      grid-auto-columns: minmax(0, 1fr);
      height: var(--chart);
      padding-top: var(--gap-2);
      font-size: var(--text-mark);
    }
    .axis {
      position: relative;
      grid-row: 1;
      width: 3ch;
      margin-bottom: calc(var(--months, 27px) + 1px);
      font-variant-numeric: tabular-nums;
    }
    .axis span {
      position: absolute;
      left: 0;
      transform: translateY(50%);
    }
    button {
      display: flex;
      flex-direction: column;
      grid-row: 1;
    }
    .room {
      display: flex;
      flex: 1;
      align-items: end;
      justify-content: center;
      width: 100%;
      border-bottom: 1px solid var(--disabled);
    }
    i {
      width: 70%;
      max-width: 32px;
      border-radius: 4px 4px 0 0;
      background: var(--secondary);
    }
    .off i {
      background: var(--disabled);
    }
    .month {
      width: 100%;
      height: var(--months, 27px);
      line-height: 27px;
    }
    /* Large text: the names of the months lie on their side. */
    @container (width < 18rem) {
      .axis,
      .month {
        --months: 4ch;
      }
      .month {
        writing-mode: vertical-rl;
      }
    }
  `,
})
export class VerticalBarChartComponent {
  /**
   * Milliseconds, also when given as strings, matched with `data` by index. They need not be
   * sorted, but two in the same month would land in the same column.
   */
  readonly timestamps = input<(number | string)[]>([]);
  readonly data = input<number[]>([]);
  readonly timestampOfLastRangeChange = input<number>();
  // eslint-disable-next-line @angular-eslint/no-output-on-prefix -- the name by which all charts report
  readonly onSelectBar = output<MonthBar | undefined>();

  /** The index of the tapped bar. */
  readonly selected = barSelection(() => [this.timestamps(), this.data(), this.timestampOfLastRangeChange()]);
  /**
   * The 0 covers empty data, for which `Math.max` alone would give -Infinity. The ticks are then 0
   * and 1.
   */
  protected readonly ticks = computed(() => wholeNumberTicks(Math.max(0, ...this.data())));
  /**
   * There are at least two ticks, so the last one exists and is above 0, and the template can
   * divide by it.
   */
  protected readonly top = computed(() => this.ticks().at(-1)!);
  protected readonly bars = computed(() => {
    const months = this.timestamps().map((timestamp) => onTheWall(Number(timestamp)));
    // Counts months across years: December 2026 and January 2027 differ by 1, so they become
    // neighbours.
    const numbers = months.map(({ year, month }) => 12 * year + month);
    // Infinity if there are no timestamps, but then no bar is built from it.
    const first = Math.min(...numbers);
    return months.map((month, index) => ({
      month: formatDate(month.time, 'MMM'),
      column: numbers[index] - first + 2,
      value: this.data()[index] ?? 0,
    }));
  });

  /**
   * The bar is marked before the page hears of it, so a page that reads `selected` in its handler
   * finds the new index. A tap outside the bars clears the mark and reports `undefined`.
   */
  protected tapEvent(event: Event) {
    const index = tappedBar(event);
    this.selected.set(index);
    this.onSelectBar.emit(index === undefined ? undefined : this.barAt(index));
  }

  /**
   * Needs the index of an existing bar. `t` is the key turned into a number, while the key itself
   * keeps its type.
   */
  private barAt(index: number): MonthBar {
    const associatedKey = this.timestamps()[index];
    return { index, associatedKey, value: { t: Number(associatedKey), y: this.data()[index] } };
  }
}
