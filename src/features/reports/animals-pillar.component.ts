/*
 * Shows the monthly cards about animals and, below them, charts that link to their reports.
 * Reports with records appear as linked charts; of those without, the first alone is shown, so
 * that a farm without records reads one text and not three. All of it follows the farm's live
 * records.
 */
import { Component, output } from '@angular/core';

import { type Day } from '@/core/dates/time';
import { PlxMonthsComponent } from '@/features/dashboard/plx-months.component';

import { LinkedChartsComponent } from './linked-charts.component';
import { liveAnimalMonths } from './live-animal-months';
import { liveLinkedCharts } from './live-reports';
import { ReportChartComponent } from './report-chart.component';
import { animalsReport, diseasesReport, treatmentsReport } from './treatment-reports';

/** The dashboard's tab about animals. */
@Component({
  selector: 'app-animals-pillar',
  imports: [LinkedChartsComponent, PlxMonthsComponent, ReportChartComponent],
  template: `
    <app-plx-months
      pillarType="animals"
      [viewItems]="months() ?? []"
      (displayMonthUpdated)="displayMonthUpdated.emit($event)"
    />
    <app-linked-charts [charts]="charts.used()" />
    @if (charts.unused()[0]; as one) {
      <app-report-chart [chart]="one.chart" />
    }
  `,
})
export class AnimalsPillarComponent {
  readonly displayMonthUpdated = output<Day>();

  protected readonly months = liveAnimalMonths();
  /**
   * The order matters: the first report without records is the one whose chart is shown below the
   * others.
   */
  protected readonly charts = liveLinkedCharts([
    { report: diseasesReport, link: { text: 'Diseases', page: 'DiseasesReportPage' } },
    { report: animalsReport, link: { text: 'Animals', page: 'AnimalsReportPage' } },
    { report: treatmentsReport, link: { text: 'Treatments', page: 'TreatmentsReportPage' } },
  ]);
}
