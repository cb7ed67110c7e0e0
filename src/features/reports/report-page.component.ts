/*
 * Lays out a single report from its inputs and loads nothing itself. Chart and groups come from
 * the same `shown` value, so they describe the same records. Events from the list come back to the
 * class, which opens the page of a tapped record and counts what was done under the name of the
 * report.
 */
import { Component, inject, input } from '@angular/core';

import { ListPageComponent } from '@/components/list-page/list-page.component';
import { RecordGroupsComponent } from '@/components/record-list/record-groups.component';
import { type ScreenName } from '@/core/analytics/analytics-names';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type AnyRecord } from '@/records/feed-object-base';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { type RangeReport, type ReportView } from './report';
import { ReportChartComponent } from './report-chart.component';
import { chartName, type CountedReport } from './report-events';

/**
 * A report: a chart, and its records in groups. Elements with the attribute `aboveList` stay visible above the list.
 */
@Component({
  selector: 'app-report-page',
  imports: [ListPageComponent, RecordGroupsComponent, ReportChartComponent],
  template: `
    <app-list-page [title]="title()" [screenName]="screenName()">
      <ng-content select="[aboveList]" ngProjectAs="[aboveList]" />
      <app-report-chart [chart]="shown()?.chart" [countedAs]="chartName(countedAs())" />
      <app-record-groups
        [groups]="shown()?.groups ?? []"
        (toggled)="count($event ? 'Expanded' : 'Minimised')"
        (openRecord)="open($event)"
      />
    </app-list-page>
  `,
  styles: `
    :host {
      display: contents;
    }
    app-record-groups {
      margin-top: var(--gap-4);
    }
  `,
})
export class ReportPageComponent<T extends AnyRecord> {
  readonly title = input.required<string>();
  readonly screenName = input<ScreenName>();
  readonly countedAs = input<CountedReport>();
  /**
   * Needed only for `detailPage`, whose result is spread into the arguments of `push`.
   */
  readonly of = input.required<RangeReport<T>['of']>();
  /** `undefined` while the records load. */
  readonly shown = input.required<ReportView<T> | undefined>();

  /**
   * A template reaches only members of its class, so the imported function is exposed as a field.
   * Called without a place it gives the name for the report's own page: `Diseases` becomes
   * `ReportsDiseasesChart`.
   */
  protected readonly chartName = chartName;
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationStack = inject(NavigationStack);

  /**
   * The result of `push` is dropped, so the event is counted without waiting for the navigation.
   */
  protected open(record: T) {
    void this.navigationStack.push(...this.of().detailPage(record));
    this.count('AnimalDetails');
  }

  /**
   * `Diseases` and `Expanded` give `ReportsDiseasesExpanded`, without the "Chart" that chart
   * events have. A report without a name isn't counted.
   */
  protected count(what: 'Expanded' | 'Minimised' | 'AnimalDetails') {
    const name = this.countedAs();
    if (name) this.gaService.trackEvent(`Reports${name}${what}`);
  }
}
