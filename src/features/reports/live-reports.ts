/*
 * Feeds reports with live data: it loads the record lists they name, works out the shared period
 * and calls each `view`. `liveLinkedCharts` builds on `liveReports`, adds the results to the links
 * they belong to and splits them by whether the report is in use.
 */
import { computed, inject, type Signal } from '@angular/core';

import { split } from '@/core/lists/split';
import { type RecordListName } from '@/records/record-lists';
import { type Live, live } from '@/server/farm-data/live';

import { type ChartedReport, type LinkedChart, type LinkedReport } from './report';
import { ReportRecordsService } from './report-records.service';
import { ReportsDateSelectorService } from './reports-date-selector.service';

/** The current farm's reports, in the date range that all reports share. */
export function liveReports<Shown>(
  reports: () => readonly ChartedReport<RecordListName, Shown>[],
): Live<readonly Shown[]> {
  const reportRecordsService = inject(ReportRecordsService);
  const reportsDateSelectorService = inject(ReportsDateSelectorService);
  // Several reports name `allPaddocks`, for example, and the set asks for it once.
  const load = () => reportRecordsService.load([...new Set(reports().flatMap(({ lists }) => lists))]);
  return live({ load, topics: ['record:updated'] }, (farm, now) => {
    const period = reportsDateSelectorService.period(now);
    return reports().map(({ view }) => view(farm, period, now));
  });
}

/** For `<app-linked-charts>`. `unused` reports have nothing to show in any range. */
export function liveLinkedCharts<Linked extends LinkedReport>(
  reports: readonly Linked[],
): Record<'used' | 'unused', Signal<readonly (Linked & LinkedChart)[]>> {
  const charts = liveReports(() => reports.map(({ report }) => report));
  const shown = computed(() => {
    // Results come in the order of `reports`, so the index pairs them. Until there are results,
    // both lists are empty.
    const linked = charts()?.map((charted, index) => ({ ...reports[index], ...charted })) ?? [];
    return split(linked, (one) => !one.isUnused);
  });
  // Both read the one split in `shown`, so a report can't be in both.
  return { used: computed(() => shown()[0]), unused: computed(() => shown()[1]) };
}
