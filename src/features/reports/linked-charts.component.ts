import { Component, input } from '@angular/core';

import { MenuComponent, type MenuEntry } from '@/components/menu/menu.component';

import { type Charted, type ChartedReport } from './report';
import { ReportChartComponent } from './report-chart.component';
import { chartName } from './report-events';
import { ReportsDateSelectorComponent } from './reports-date-selector.component';

/** A chart among other things, beneath the way to its report. */
export interface LinkedChart extends Charted, Pick<ChartedReport, 'countedAs'> {
  readonly link: MenuEntry;
}

@Component({
  selector: 'app-linked-charts',
  imports: [MenuComponent, ReportChartComponent, ReportsDateSelectorComponent],
  template: `
    @for (one of charts(); track one.link.text) {
      @let name = chartName(one.countedAs, 'Home');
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
  readonly charts = input.required<readonly LinkedChart[]>();
  protected readonly chartName = chartName;
}
