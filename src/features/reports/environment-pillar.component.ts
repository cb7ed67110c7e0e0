import { Component, computed, output } from '@angular/core';

import { type MenuEntry } from '@/components/menu/menu.component';
import { type Day } from '@/core/dates/time';
import { split } from '@/core/lists/split';
import { environmentMonthCard } from '@/features/dashboard/month-cards';
import { PlxMonthsComponent } from '@/features/dashboard/plx-months.component';
import { live } from '@/server/farm-data/live';

import { nitrogenMonths } from './land-months';
import { fertiliserReport, grownAndGrazedReport, harvestedAndStoredReport } from './land-reports';
import { spreadLists } from './land-uses';
import { LinkedChartsComponent } from './linked-charts.component';
import { liveReports } from './live-reports.service';
import { type ChartedReport } from './report';

interface EnvironmentReport {
  readonly report: ChartedReport;
  readonly link: MenuEntry;
  /** Said while only others have records. */
  readonly unused: string;
}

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

/** What the farm does with its land, for the dashboard. */
@Component({
  selector: 'app-environment-pillar',
  imports: [LinkedChartsComponent, PlxMonthsComponent],
  template: `
    <app-plx-months
      pillarType="environment"
      [viewItems]="months() ?? []"
      (displayMonthUpdated)="displayMonthUpdated.emit($event)"
    />
    <app-linked-charts [charts]="used()" />
    @for (one of unused(); track one.link.text) {
      <section class="card">
        <h2>{{ one.link.text }}</h2>
        @if (one.link.detail) {
          <p class="soft">{{ one.link.detail }}</p>
        }
        <p>{{ used().length ? one.unused : one.chart }}</p>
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

  protected readonly months = live(spreadLists, (land, now) =>
    nitrogenMonths(land, now).map(environmentMonthCard),
  );
  private readonly charts = liveReports(() => reports.map(({ report }) => report));
  private readonly shown = computed(() =>
    split(
      this.charts()?.map((charted, place) => ({ ...reports[place], ...charted })) ?? [],
      (one) => !!one.isUnused,
    ),
  );
  protected readonly unused = computed(() => this.shown()[0]);
  protected readonly used = computed(() => this.shown()[1]);
}
