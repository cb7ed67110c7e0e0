/*
 * Loads the record lists that a set of reports needs and runs each report's `view` on them, with
 * one period for all. The results keep the order of the reports.
 */
import { inject } from '@angular/core';

import { FarmService } from '@/server/farm-data/farm.service';
import { type Live, live } from '@/server/farm-data/live';
import { type RecordListName } from '@/server/farm-data/record-lists';

import { type ChartedReport } from './report';
import { ReportsDateSelectorService } from './reports-date-selector.service';

/** What reports show of the current farm, in the range of dates that all of them share. */
export function liveReports<Shown>(
  reports: () => readonly ChartedReport<RecordListName, Shown>[],
): Live<readonly Shown[]> {
  const farmService = inject(FarmService);
  const reportsDateSelectorService = inject(ReportsDateSelectorService);
  // Reports may share lists, so the set keeps a list from being requested twice.
  const load = () => farmService.loadLists([...new Set(reports().flatMap(({ lists }) => lists))]);
  return live({ load, topics: ['record:updated'] }, (farm, now) => {
    const period = reportsDateSelectorService.period(now);
    return reports().map(({ view }) => view(farm, period, now));
  });
}
