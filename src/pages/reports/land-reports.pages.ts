/*
 * Connects the land report definitions to their pages and shows monthly nitrogen cards. The
 * landing page and the three range reports only pass a definition to a shared component. The
 * monthly page is the exception, as it derives its cards from live lists of farm data.
 */
import { Component } from '@angular/core';

import { ListPageComponent } from '@/components/list-page/list-page.component';
import { PlxMonthsComponent } from '@/features/dashboard/plx-months.component';
import { nitrogenCards } from '@/features/reports/land-months';
import {
  fertiliserReport,
  grownAndGrazedReport,
  harvestedAndStoredReport,
  landReports,
} from '@/features/reports/land-reports';
import { spreadLists } from '@/features/reports/land-uses';
import { RangeReportComponent } from '@/features/reports/range-report.component';
import { ReportsLandingComponent } from '@/features/reports/reports-landing.component';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

const imports = [RangeReportComponent];
/**
 * Binds to a member named report, which is the one thing that sets the three range report pages
 * apart besides their selectors.
 */
const template = '<app-range-report [report]="report" />';

@Component({
  selector: 'page-land-reports-landing',
  imports: [ReportsLandingComponent],
  template: `<app-reports-landing [landing]="landReports" />`,
})
export class LandReportsLandingPage extends Page {
  protected readonly landReports = landReports;
}

@Component({ selector: 'page-fertiliser-report', imports, template })
export class FertiliserReportPage extends Page {
  protected readonly report = fertiliserReport;
}

@Component({ selector: 'page-harvested-and-stored-report', imports, template })
export class HarvestedAndStoredReportPage extends Page {
  protected readonly report = harvestedAndStoredReport;
}

@Component({ selector: 'page-grown-and-grazed-report', imports, template })
export class GrownAndGrazedReportPage extends Page {
  protected readonly report = grownAndGrazedReport;
}

/**
 * Uses the 'environment' pillar where the animal page uses 'animals', with the same card
 * component.
 */
@Component({
  selector: 'page-monthly-land-report',
  imports: [ListPageComponent, PlxMonthsComponent],
  template: `
    <app-list-page title="MONTHLY">
      <app-plx-months pillarType="environment" [viewItems]="cards() ?? []" />
      <p class="note">Swipe the monthly cards to see previous months.</p>
    </app-list-page>
  `,
})
export class MonthlyLandReportPage extends Page {
  /**
   * The function turns the lists into cards, so they are worked out from the farm's data and not
   * stored. Until there is a value, the template shows an empty array of cards.
   */
  protected readonly cards = live(spreadLists, nitrogenCards);
}
