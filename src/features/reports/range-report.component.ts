/*
 * Shows a single report as a page, with the date selector above its list. The report comes in as
 * an input, and `liveReports` loads its records and supplies the view that the page displays.
 */
import { Component, computed, input } from '@angular/core';

import { type AnyRecord } from '@/records/feed-object-base';

import { liveReports } from './live-reports';
import { type RangeReport } from './report';
import { chartName } from './report-events';
import { ReportPageComponent } from './report-page.component';
import { ReportsDateSelectorComponent } from './reports-date-selector.component';

/** The page of a report, with the date range that all reports share. */
@Component({
  selector: 'app-range-report',
  imports: [ReportPageComponent, ReportsDateSelectorComponent],
  template: `
    <app-report-page
      [title]="report().title"
      [screenName]="report().screenName"
      [countedAs]="report().countedAs"
      [of]="report().of"
      [shown]="shown()"
    >
      <app-reports-date-selector aboveList [countedAs]="chartName(report().countedAs)" />
    </app-report-page>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class RangeReportComponent<T extends AnyRecord> {
  readonly report = input.required<RangeReport<T>>();

  protected readonly chartName = chartName;
  /**
   * The function delays reading the input: a required input has no value yet while fields are set
   * up, and reading it then throws.
   */
  private readonly views = liveReports(() => [this.report()]);
  /**
   * One report goes in, so the first view is its own; it is undefined until there are views.
   */
  protected readonly shown = computed(() => this.views()?.[0]);
}
