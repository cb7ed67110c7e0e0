/*
 * Shows the monthly nitrogen cards and, below them, the reports on fertiliser and supplementary
 * feed. Reports with records become linked charts, and each of the others gets a card with a text.
 * That text depends on the rest: if another report has records, it is the report's own short one,
 * otherwise the one its chart gives.
 */
import { Component, output } from '@angular/core';

import { type Day } from '@/core/dates/time';
import { PlxMonthsComponent } from '@/features/dashboard/plx-months.component';
import { live } from '@/server/farm-data/live';

import { nitrogenCards } from './land-months';
import { fertiliserReport, grownAndGrazedReport, harvestedAndStoredReport } from './land-reports';
import { spreadLists } from './land-uses';
import { LinkedChartsComponent } from './linked-charts.component';
import { liveLinkedCharts } from './live-reports';
import { type LinkedReport } from './report';

interface EnvironmentReport extends LinkedReport {
  /** Shown if this report has no records, but others have. */
  readonly unused: string;
}

/**
 * In the order in which they are shown. The text of a link also identifies its card in the
 * template's loop, so it has to be different for each report.
 */
const reports: readonly EnvironmentReport[] = [
  {
    report: fertiliserReport,
    link: { text: 'Fertiliser', page: 'FertiliserReportPage' },
    unused: 'Fertiliser records will be shown here when recorded.',
  },
  {
    report: grownAndGrazedReport,
    link: { text: 'Grown & Grazed', detail: 'Supplementary Feed', page: 'GrownAndGrazedReportPage' },
    unused: 'Grazed supplementary feed records will be shown here when recorded.',
  },
  {
    report: harvestedAndStoredReport,
    link: { text: 'Harvested & Stored', detail: 'Supplementary Feed', page: 'HarvestedAndStoredReportPage' },
    unused: 'Harvested and Stored supplementary feed records will be shown here when recorded.',
  },
];

/** The dashboard's tab about the land. */
@Component({
  selector: 'app-environment-pillar',
  imports: [LinkedChartsComponent, PlxMonthsComponent],
  template: `
    <app-plx-months
      pillarType="environment"
      [viewItems]="months() ?? []"
      (displayMonthUpdated)="displayMonthUpdated.emit($event)"
    />
    <app-linked-charts [charts]="charts.used()" />
    @for (one of charts.unused(); track one.link.text) {
      <section class="card">
        <h2>{{ one.link.text }}</h2>
        @if (one.link.detail) {
          <p class="soft">{{ one.link.detail }}</p>
        }
        <p>{{ charts.used().length ? one.unused : one.chart }}</p>
      </section>
    }
  `,
  styles: `
    section {
      margin-bottom: var(--gap-4);
    }
    p:last-child {
      margin-top: var(--gap-2);
    }
  `,
})
export class EnvironmentPillarComponent {
  readonly displayMonthUpdated = output<Day>();

  /**
   * The cards are derived from the spread lists and follow them live; until there is a value, the
   * template passes an empty list.
   */
  protected readonly months = live(spreadLists, nitrogenCards);
  /**
   * Splits the reports into used and unused. The entries keep their own fields, which is how the
   * template gets at the link and the unused text.
   */
  protected readonly charts = liveLinkedCharts(reports);
}
