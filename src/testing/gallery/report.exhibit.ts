/*
 * Shows the report page with made-up cases in three groups and a chart drawn from the same groups.
 * `group` builds the records and the texts of their rows, `shown` counts them for the bars, and
 * `cows` tells the page where a record leads. All of it is constant, so the page looks the same
 * each time.
 */
import { Component } from '@angular/core';

import { type RecordGroup } from '@/components/record-list/record-groups.component';
import { markup } from '@/core/texts/markup';
import { type ReportView } from '@/features/reports/report';
import { ReportPageComponent } from '@/features/reports/report-page.component';
import { type RecordScreens } from '@/actions/record-screens';
import { wayTo } from '@/navigation/way-to';

interface Cow {
  externalGUID: string;
}

/**
 * Ids count up from 407 and start again in each group: 14 cases give 407 to 420, 9 give 407 to
 * 415. The same id thus occurs in several groups.
 */
const group = (key: string, cases: number): RecordGroup<Cow> => ({
  key,
  heading: key,
  badge: key === 'Turnips' ? markup`12,600 m<sup>2</sup>` : `${cases} cases`,
  records: Array.from({ length: cases }, (_, cow) => ({ externalGUID: `${407 + cow}` })),
  row: ({ externalGUID }) => ({ name: externalGUID, detail: 'Orbacef', state: 'Fri 1 Jan AM' }),
});
const groups = [group('Mastitis', 14), group('Lameness', 9), group('Turnips', 3)];

/** A chart that leaves something out, over groups of which one is open. */
@Component({
  imports: [ReportPageComponent],
  template: `<app-report-page title="DISEASES" [of]="cows" [shown]="shown" />`,
})
export class ReportExhibit {
  protected readonly cows: RecordScreens<Cow> = {
    listName: 'animalTreatments',
    detailPage: () => wayTo('AboutPage'),
  };
  /**
   * The length of each bar is the number of records in its group, here 14, 9 and 3, so bars and
   * groups can't drift apart.
   */
  protected readonly shown: ReportView<Cow> = {
    groups,
    chart: {
      total: { figure: '12.3', caption: markup`Total m<sup>2</sup> since 1 September 2026` },
      bars: groups.map(({ key, records: { length } }) => ({
        of: key,
        value: length,
        figure: `${length}`,
        caption: 'Cases since 1 September 2026',
      })),
      leavesOut: [
        'Excludes paddocks without a size. Put a size against all of them in the',
        { text: 'Paddocks', opens: wayTo('PaddocksListPage') },
        'screen.',
      ],
    },
  };
}
