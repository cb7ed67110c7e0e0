/*
 * Offers the date ranges as a row of choices and passes the chosen one to the shared service. The
 * component keeps no selection of its own: the row shows the range in the service's signal, so a
 * change made elsewhere appears here too.
 */
import { Component, inject, input } from '@angular/core';

import { ChoiceRowComponent } from '@/components/choice-row/choice-row.component';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { type CountedChart, rangeEvent } from './report-events';
import { type ReportDateRange } from './report-period';
import { ReportsDateSelectorService } from './reports-date-selector.service';

/**
 * `choose` casts the emitted string to `ReportDateRange`, so a `value` here has to be one; the
 * type of the list sees to that.
 */
const ranges: { value: ReportDateRange; label: string }[] = [
  { value: '3months', label: '3 Months' },
  { value: '6months', label: '6 Months' },
  { value: 'season', label: 'This Season' },
  { value: 'lastSeason', label: 'Last Season' },
];

/** Selects the date range of all reports. */
@Component({
  selector: 'app-reports-date-selector',
  imports: [ChoiceRowComponent],
  template: `
    <app-choice-row
      [options]="ranges"
      [value]="reportsDateSelectorService.selectedRange()"
      (chosen)="choose($event)"
    />
  `,
  styles: `
    :host {
      --text-control: var(--text-small);
      --touch: var(--touch-low);
      display: block;
      padding: var(--gap-3) var(--gap-4);
    }
  `,
})
export class ReportsDateSelectorComponent {
  /** The analytics name of the chart on this page. */
  readonly countedAs = input<CountedChart>();

  protected readonly ranges = ranges;
  protected readonly reportsDateSelectorService = inject(ReportsDateSelectorService);
  private readonly gaService = inject(FirebaseAnalyticsService);

  /**
   * The range is set whether or not the page has a chart name; only the counting depends on it.
   * `ReportsHomeAnimalsChart` with `lastSeason` is tracked as `ReportsHomeAnimalsChartLastSeason`.
   * Choosing the same range again also stores a new moment, from which the period is then
   * reckoned.
   */
  protected choose(value: string) {
    const range = value as ReportDateRange;
    this.reportsDateSelectorService.choose(range);
    const chart = this.countedAs();
    if (chart) this.gaService.trackEvent(rangeEvent(chart, range));
  }
}
