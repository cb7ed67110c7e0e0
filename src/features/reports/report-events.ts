/*
 * Builds the analytics names of report charts out of literal types, so that the compiler can check
 * them. `chartName` makes the name that a chart carries, and `barEvents` and `rangeEvent` turn
 * that name into the event for a tapped bar or a chosen range.
 */
import { type AnalyticsEvent } from '@/core/analytics/analytics-names';

import { type ReportDateRange } from './report-period';

/** Only reports of animals have analytics events. */
export type CountedReport = 'Diseases' | 'Treatments' | 'Animals';

/** "Home" is the page that links to the reports; its charts are counted separately. */
export type CountedChart = `Reports${'' | 'Home'}${CountedReport}Chart`;

export function chartName(
  report: CountedReport | undefined,
  place: '' | 'Home' = '',
): CountedChart | undefined {
  // No report gives `undefined`, which callers take as "don't count".
  return report && `Reports${place}${report}Chart`;
}

/**
 * The endings follow no common pattern, so they are written out; the `Record` type demands an
 * entry for each chart.
 */
export const barEvents: Readonly<Record<CountedChart, AnalyticsEvent>> = {
  ReportsDiseasesChart: 'ReportsDiseasesChartDisease',
  ReportsTreatmentsChart: 'ReportsTreatmentsChartTreatment',
  ReportsAnimalsChart: 'ReportsAnimalsChartTimeInterval',
  ReportsHomeDiseasesChart: 'ReportsHomeDiseasesChartDisease',
  ReportsHomeTreatmentsChart: 'ReportsHomeTreatmentsChartTreatment',
  ReportsHomeAnimalsChart: 'ReportsHomeAnimalsChartselectTime',
};

const ranges = {
  '3months': '3months',
  '6months': '6months',
  season: 'Season',
  lastSeason: 'LastSeason',
} as const;

/**
 * `ReportsDiseasesChart` with `season` gives `ReportsDiseasesChartSeason`.
 */
export function rangeEvent(chart: CountedChart, range: ReportDateRange): AnalyticsEvent {
  return `${chart}${ranges[range]}`;
}
