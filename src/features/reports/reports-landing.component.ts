/*
 * Shows the charts of several reports as slides, with a date selector above and links to the pages
 * below. `names` sets the number of slides and the name each is counted under, while `charts`
 * supplies what they draw, matched by index. `current` joins the slides to the selector, so that a
 * chosen range is counted for the chart in view.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { ListPageComponent } from '@/components/list-page/list-page.component';
import { MenuComponent } from '@/components/menu/menu.component';
import { SlideDirective } from '@/components/slides/slide.directive';
import { SlidesComponent } from '@/components/slides/slides.component';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { liveReports } from './live-reports';
import { type ReportsLanding } from './report';
import { ReportChartComponent } from './report-chart.component';
import { chartName } from './report-events';
import { ReportsDateSelectorComponent } from './reports-date-selector.component';
import { ReportsDateSelectorService } from './reports-date-selector.service';

/** Charts to swipe through, and links to the reports. */
@Component({
  selector: 'app-reports-landing',
  imports: [
    ListPageComponent,
    MenuComponent,
    ReportChartComponent,
    ReportsDateSelectorComponent,
    SlideDirective,
    SlidesComponent,
  ],
  template: `
    <app-list-page [title]="landing().title" [screenName]="landing().screenName">
      <app-reports-date-selector aboveList [countedAs]="names()[current()]" />
      <app-slides [(current)]="current" (currentChange)="gaService.trackEvent('ReportsaAnimalsSwipeChart')">
        @for (name of names(); track $index) {
          <app-report-chart appSlide [chart]="charts()?.at($index)?.chart" [countedAs]="name" />
        }
      </app-slides>
      <app-menu [entries]="landing().pages" />
    </app-list-page>
  `,
  styles: `
    :host {
      display: contents;
    }
    app-slides {
      height: auto;
      margin-bottom: var(--gap-4);
      padding: 0;
    }
    app-report-chart {
      /* As high as five bars, so that the links below don't move when the records have loaded. */
      min-height: calc(7.5 * var(--touch-low));
      box-shadow: none;
    }
  `,
})
export class ReportsLandingComponent {
  readonly landing = input.required<ReportsLanding>();

  /**
   * The template loops over these and not over `charts`, so the slides exist before the records
   * have loaded. A report without `countedAs` gives `undefined`, which may occur more than once,
   * hence `track $index`. `Diseases` becomes `ReportsHomeDiseasesChart`.
   */
  protected readonly names = computed(() =>
    this.landing().charts.map(({ countedAs }) => chartName(countedAs, 'Home')),
  );
  /**
   * The index of the slide in view, bound both ways, which also picks the selector's entry from
   * `names`.
   */
  protected readonly current = signal(0);
  protected readonly gaService = inject(FirebaseAnalyticsService);
  /**
   * Passed as a function because a required input can't be read yet while the fields are
   * initialised.
   */
  protected readonly charts = liveReports(() => this.landing().charts);

  /**
   * The range is shared, so creating this page puts the other reports back to three months too. A
   * range chosen afterwards stays in the service when the user leaves for another page.
   */
  constructor() {
    inject(ReportsDateSelectorService).setToDefaultRange();
  }
}
