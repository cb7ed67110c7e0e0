/*
 * Draws one report chart from an input with three states: an object gives a figure, a caption and
 * bars, a text is shown by itself, and `undefined` renders nothing. The selection isn't stored
 * here but in the bar component; `tapped` reads it through the view query and so decides which
 * figure is large. The event that the bars send on a selection serves only to count it for
 * analytics.
 */
import { Component, computed, inject, input, viewChild } from '@angular/core';

import { HorizontalBarChartComponent } from '@/components/bar-chart/horizontal-bar-chart.component';
import { VerticalBarChartComponent } from '@/components/bar-chart/vertical-bar-chart.component';
import { LinkedWordsComponent } from '@/components/linked-words/linked-words.component';
import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { type ReportChart } from './report';
import { barEvents, type CountedChart } from './report-events';
import { ReportsDateSelectorService } from './reports-date-selector.service';

/** A chart with a large figure above it: the total, or that of the bar that was tapped. */
@Component({
  selector: 'app-report-chart',
  imports: [
    HorizontalBarChartComponent,
    LinkedWordsComponent,
    MarkedTextComponent,
    VerticalBarChartComponent,
  ],
  host: { '[class.card]': '!!chart()' },
  template: `
    @if (picture(); as picture) {
      @let shown = tapped() ?? picture.total;
      <p class="figure">{{ shown.figure }}</p>
      <app-marked-text class="soft" [text]="shown.caption" />
      @if (picture.isByMonth) {
        <app-vertical-bar-chart
          #bars
          [timestamps]="labels()"
          [data]="values()"
          [timestampOfLastRangeChange]="timestampOfLastRangeChange()"
          (onSelectBar)="count(!!$event)"
        />
      } @else if (picture.bars.length) {
        <app-horizontal-bar-chart
          #bars
          [labels]="labels()"
          [data]="values()"
          [timestampOfLastRangeChange]="timestampOfLastRangeChange()"
          (onSelectBar)="count(!!$event)"
        />
      }
      @if (picture.leavesOut; as words) {
        <p class="note"><app-linked-words [words]="words" /></p>
      }
    } @else if (chart()) {
      <p class="empty">{{ chart() }}</p>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .figure {
      font-size: var(--text-figure);
      font-weight: 700;
      line-height: 1.1;
      text-align: center;
    }
    .soft {
      display: block;
      padding: var(--gap-1) 0 var(--gap-3);
      text-align: center;
    }
    .note {
      padding: var(--gap-3) 0 0;
    }
    .empty {
      padding-inline: var(--gap-2);
    }
  `,
})
export class ReportChartComponent {
  /** A text is shown instead of an empty chart. `undefined` while the records load. */
  readonly chart = input<ReportChart | string>();
  /**
   * Without a name the chart works as usual, but nothing is counted.
   */
  readonly countedAs = input<CountedChart>();

  /**
   * Both a text and `undefined` become `undefined` here, so the template looks at `chart()` once
   * more to tell them apart.
   */
  protected readonly picture = computed(() => {
    const chart = this.chart();
    return typeof chart === 'string' ? undefined : chart;
  });
  /**
   * Labels, values and `picture().bars` share their indexes, which `tapped` relies on, so none of
   * them may be filtered or sorted alone. In a chart by month `of` is a number, hence `String`.
   */
  protected readonly labels = computed(() => this.picture()?.bars.map(({ of }) => String(of)) ?? []);
  protected readonly values = computed(() => this.picture()?.bars.map(({ value }) => value) ?? []);
  /**
   * Before the bars are rendered, or when nothing is selected, the index finds no bar and the
   * template falls back to the total. With the bars Mastitis and Lameness, index 1 gives the
   * figure of Lameness.
   */
  protected readonly tapped = computed(() => this.picture()?.bars[this.bars()?.selected() ?? -1]);
  protected readonly timestampOfLastRangeChange =
    inject(ReportsDateSelectorService).timestampOfLastRangeChange;

  /**
   * Both branches of the template use the name `#bars`, and at most one of them is rendered, so a
   * single query serves either kind of chart.
   */
  private readonly bars = viewChild<HorizontalBarChartComponent | VerticalBarChartComponent>('bars');
  private readonly gaService = inject(FirebaseAnalyticsService);

  /**
   * For `ReportsHomeDiseasesChart`, `true` is tracked as `ReportsHomeDiseasesChartDisease` and
   * `false` as `ReportsHomeDiseasesChartAll`.
   */
  protected count(isBar: boolean) {
    const chart = this.countedAs();
    if (chart) this.gaService.trackEvent(isBar ? barEvents[chart] : `${chart}All`);
  }
}
