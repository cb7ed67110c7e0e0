/*
 * Draws a row for each label and scales its bar against the largest number. `bars` prepares what
 * the template shows, and `selected` decides which rows turn grey. A single click listener on the
 * host handles all taps: it finds the bar, stores its index and then reports it to the page. New
 * content clears the selection without a report.
 */
import { Component, computed, inject, input, output } from '@angular/core';

import { barSelection, tappedBar } from './bar-selection';
import { ChartUtilsService } from './chart-utils.service';

export interface NamedBar {
  index: number;
  /**
   * The full label, even where the chart shows a shortened one.
   */
  associatedKey: string;
  value: number;
}

/**
 * Groups thousands, so 1234 is shown as 1,234.
 */
const numbers = new Intl.NumberFormat('en-NZ');

/** One bar for each name, with its number beside it. */
@Component({
  selector: 'app-horizontal-bar-chart',
  host: { '(click)': 'tapEvent($event)' },
  template: `
    @for (bar of bars(); track $index) {
      <button
        [attr.data-bar]="$index"
        [attr.aria-pressed]="selected() === $index"
        [class.off]="selected() !== undefined && selected() !== $index"
      >
        <span>{{ bar.label }}</span>
        <span class="room"><i [style.width.%]="bar.share"></i></span>
        <b>{{ bar.number }}</b>
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: fit-content(40%) 1fr max-content;
      column-gap: var(--gap-3);
      font-size: var(--text-soft);
    }
    button {
      display: grid;
      grid-column: 1 / -1;
      grid-template-columns: subgrid;
      align-items: center;
      min-height: var(--touch-low);
      text-align: start;
    }
    .room {
      display: flex;
      align-self: stretch;
    }
    i {
      position: relative;
      min-width: 2px;
    }
    i::before {
      content: '';
      position: absolute;
      inset: calc(50% - 11px) 0;
      border-radius: 4px;
      background: var(--secondary);
    }
    .off i::before {
      background: var(--disabled);
    }
    b {
      font-variant-numeric: tabular-nums;
    }
  `,
})
export class HorizontalBarChartComponent {
  readonly labels = input<string[]>([]);
  readonly data = input<number[]>([]);
  /**
   * Not drawn anywhere: a new value clears the selection even if labels and data are the same as
   * before.
   */
  readonly timestampOfLastRangeChange = input<number>();
  // eslint-disable-next-line @angular-eslint/no-output-on-prefix -- the name by which all charts report
  readonly onSelectBar = output<NamedBar | undefined>();

  /** The index of the tapped bar. */
  readonly selected = barSelection(() => [this.labels(), this.data(), this.timestampOfLastRangeChange()]);
  protected readonly bars = computed(() => {
    // Without data this is -Infinity, which the check `most > 0` below turns into a share of 0, as
    // it does when all numbers are 0.
    const most = Math.max(...this.data());
    const names = this.labels().map((label) => this.chartUtilsService.getFormattedLabel(label));
    return this.labels().map((label, index) => {
      // Labels and data belong together by index; a label without a number is drawn as 0. With 14,
      // 9 and 4, the shares are 100, about 64 and about 29 percent.
      const value = this.data()[index] ?? 0;
      const isUnique = names.indexOf(names[index]) === names.lastIndexOf(names[index]);
      return {
        // Two names that are the same when shortened are shown in full.
        label: isUnique ? names[index] : label,
        number: numbers.format(value),
        share: most > 0 ? (100 * value) / most : 0,
      };
    });
  });
  /**
   * May stand below `bars`, because a computed runs when it is first read, and by then the field
   * is set.
   */
  private readonly chartUtilsService = inject(ChartUtilsService);

  /**
   * A tap beside a bar gives no index, so it clears the selection and reports `undefined`. A
   * second tap on the same bar keeps it selected and reports it again.
   */
  protected tapEvent(event: Event) {
    const index = tappedBar(event);
    this.selected.set(index);
    this.onSelectBar.emit(
      index === undefined
        ? undefined
        : { index, associatedKey: this.labels()[index], value: this.data()[index] },
    );
  }
}
