/*
 * Shows a column of charts, each below a menu entry that links to its report and a selector for
 * the dates. It loads nothing itself and draws what the parent passes in.
 */
import { Component, input } from '@angular/core';

import { MenuComponent } from '@/components/menu/menu.component';

import { type LinkedChart } from './report';
import { ReportChartComponent } from './report-chart.component';
import { chartName } from './report-events';
import { ReportsDateSelectorComponent } from './reports-date-selector.component';

@Component({
  selector: 'app-linked-charts',
  imports: [MenuComponent, ReportChartComponent, ReportsDateSelectorComponent],
  template: `
    @for (one of charts(); track one.link.text) {
      @let name = chartName(one.report.countedAs, 'Home');
      <app-menu [entries]="[one.link]" />
      <app-reports-date-selector [countedAs]="name" />
      <app-report-chart [chart]="one.chart" [countedAs]="name" />
    }
  `,
  styles: `
    app-report-chart {
      margin-bottom: var(--gap-4);
    }
  `,
})
export class LinkedChartsComponent {
  /**
   * Entries are tracked by the text of their link, so these texts should differ.
   */
  readonly charts = input.required<readonly LinkedChart[]>();
  /**
   * A template reaches members of its class, not imports.
   */
  protected readonly chartName = chartName;
}
