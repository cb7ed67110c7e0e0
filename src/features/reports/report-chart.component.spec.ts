/*
 * Mounts the chart component with stubbed analytics and navigation and taps through its states:
 * total, bar, `.room`, bar again, then a new date range. After each step `seen` waits for
 * rendering and reads the large figure together with the name of the pressed bar, because both
 * have to change at once. The events are compared only at the end, as one ordered list.
 */
import { TestBed } from '@angular/core/testing';

import { NavigationStack } from '@/navigation/navigation-stack';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { type ReportChart } from './report';
import { ReportChartComponent } from './report-chart.component';
import { ReportsDateSelectorService } from './reports-date-selector.service';

const chart: ReportChart = {
  total: { figure: '14', caption: 'Total Cases' },
  bars: [
    { of: 'Mastitis', value: 9, figure: '9', caption: 'Cases' },
    { of: 'Lameness', value: 5, figure: '5', caption: 'Cases' },
  ],
};

it('shows the number of a tapped bar as long as it stands out', async () => {
  const trackEvent = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: FirebaseAnalyticsService, useValue: { trackEvent } },
      { provide: NavigationStack, useValue: {} },
    ],
  });
  const fixture = TestBed.createComponent(ReportChartComponent);
  fixture.componentRef.setInput('chart', chart);
  fixture.componentRef.setInput('countedAs', 'ReportsHomeDiseasesChart');
  const element = fixture.nativeElement as HTMLElement;
  // When no bar is pressed the optional chaining gives `undefined`, which is what `total` expects
  // for `standsOut`.
  const seen = async () => {
    await fixture.whenStable();
    return {
      figure: element.querySelector('.figure')!.textContent,
      standsOut: element.querySelector('[aria-pressed=true] span')?.textContent,
    };
  };
  const tapLameness = () => element.querySelector<HTMLElement>('[data-bar="1"]')!.click();
  const total = { figure: '14', standsOut: undefined };
  const lameness = { figure: '5', standsOut: 'Lameness' };

  expect(await seen()).toEqual(total);
  tapLameness();
  expect(await seen()).toEqual(lameness);
  element.querySelector<HTMLElement>('.room')!.click();
  expect(await seen()).toEqual(total);
  tapLameness();
  expect(await seen()).toEqual(lameness);
  // Both ranges have the same records.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 1);
  // The `chart` input stays the same here, so the new timestamp of the range change is what has to
  // clear the selection.
  TestBed.inject(ReportsDateSelectorService).choose('6months');
  expect(await seen()).toEqual(total);
  // Two taps on a bar and one on `.room` make three events. Clearing the selection by a new range
  // adds no fourth.
  expect(trackEvent.mock.calls.flat()).toEqual([
    'ReportsHomeDiseasesChartDisease',
    'ReportsHomeDiseasesChartAll',
    'ReportsHomeDiseasesChartDisease',
  ]);
});
