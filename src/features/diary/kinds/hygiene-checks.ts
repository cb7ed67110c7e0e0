/*
 * Describes the monthly hygiene checks. Its records are months that `MhcService` puts together, so
 * `load` takes the place of reading the list named in `of`.
 */
import { MhcService } from '@/features/mhc/mhc.service';
import { isDriedOff } from '@/features/mhc/months';
import { wayTo } from '@/navigation/way-to';
import { type MhcSeasonMonth } from '@/records/mhc-month-data';

import { type DiaryKind } from '../diary-kind';

/** The months of the last year and a half, beginning with the current one. */
export const hygieneChecks: DiaryKind<MhcSeasonMonth> = {
  group: 'Structures',
  name: 'Monthly Hygiene Check',
  addPage: 'MhcFarmSummaryPage',
  listPage: 'MhcFarmSummaryPage',
  of: {
    listName: 'mhcFarmData',
    detailPage: (currentMonth) => wayTo('MhcMonthSummaryPage', { currentMonth }),
  },
  load: (_, service) => service(MhcService).loadSeasonMonths(),
  timeline: {
    title: ({ name }) => `${name} Hygiene Check`,
    status: ({ checksCompleted, totalChecks }) => `${checksCompleted} of ${totalChecks}`,
  },
  dial: {
    order: 5,
    // Shows the progress of the first month, so the list must not be empty. Of 21 checks, 0 give
    // `none`, 5 give `begun` and 21 give `done`; a month that is dried off is `done` at any count.
    show: ([{ name, checksCompleted, totalChecks, monthData }]) => ({
      title: `${name} Hygiene Check`,
      value: `${checksCompleted} / ${totalChecks}`,
      tone:
        isDriedOff(monthData) || checksCompleted === totalChecks
          ? 'done'
          : checksCompleted
            ? 'begun'
            : 'none',
    }),
  },
};
