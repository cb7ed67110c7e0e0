import { Component, inject, input } from '@angular/core';

import { type FeedRecord } from '@/records/feed-object-base';
import { FarmService } from '@/server/farm-data/farm.service';
import { live } from '@/server/farm-data/live';

import { type RangeReport } from './report';
import { chartName } from './report-events';
import { ReportPageComponent } from './report-page.component';
import { ReportsDateSelectorComponent } from './reports-date-selector.component';
import { ReportsDateSelectorService } from './reports-date-selector.service';

/** The page of a report over the range of dates that all of them share. */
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
export class RangeReportComponent<T extends FeedRecord> {
  readonly report = input.required<RangeReport<T>>();

  protected readonly chartName = chartName;
  private readonly farmService = inject(FarmService);
  private readonly reportsDateSelectorService = inject(ReportsDateSelectorService);

  protected readonly shown = live(
    { load: () => this.farmService.loadLists(this.report().lists), topics: ['record:updated'] },
    (farm, now) => this.report().view(farm, this.reportsDateSelectorService.period(now), now),
  );
}
