import { type LinkedWords } from '@/components/linked-words/linked-words.component';
import { type MenuEntry } from '@/components/menu/menu.component';
import { type RecordGroup } from '@/components/record-list/record-groups.component';
import { type ScreenName } from '@/core/analytics/analytics-names';
import { type Day, type Moment, type Now } from '@/core/dates/time';
import { type Message } from '@/core/texts/markup';
import { type RecordScreens } from '@/actions/record-screens';
import { type PlainPage } from '@/navigation/page-names';
import { type AnyRecord } from '@/records/feed-object-base';
import { type RecordListName, type RecordsNamed } from '@/records/record-lists';

import { type CountedReport } from './report-events';
import { isRecent, type ReportPeriod } from './report-period';

/** Stands in large type with what it counts beneath it: "31", "Total Cases Since 1 September 2026". */
export interface Figure {
  readonly figure: string;
  readonly caption: Message;
}

/** Its figure takes the place of the total while the bar is tapped. */
export interface Bar extends Figure {
  readonly of: string | Day;
  readonly value: number;
}

export interface ReportChart {
  readonly total: Figure;
  readonly bars: readonly Bar[];
  /** Each bar is of a month, known by its start. */
  readonly isByMonth?: boolean;
  /** What the figures don't count, and what can be done about it. */
  readonly leavesOut?: LinkedWords;
}

/** A picture of a farm's records, on the page of its report and on the page that leads there. */
export interface ChartedReport<Name extends RecordListName = RecordListName, Shown = Charted> {
  /** What it is made of. */
  readonly lists: readonly Name[];
  readonly countedAs?: CountedReport;
  readonly view: (farm: RecordsNamed<Name>, period: ReportPeriod, now: Now) => Shown;
}

export interface Charted {
  /** Or what is said where there is nothing to draw. */
  readonly chart: ReportChart | string;
  /** No range has anything to draw. */
  readonly isUnused?: boolean;
}

/** A report whose chart stands among other things, beneath the way to its page. */
export interface LinkedReport {
  readonly report: ChartedReport;
  readonly link: MenuEntry;
}

export type LinkedChart = LinkedReport & Charted;

/** For a period that has none of the records, which are of these dates. */
export function emptyChart(
  dates: readonly Moment[],
  now: Now,
  inPeriod: string,
  inAnyPeriod: string,
): Charted {
  const isUnused = !dates.some((date) => isRecent(date, now));
  return { chart: isUnused ? inAnyPeriod : `${inPeriod} Try selecting another time period.`, isUnused };
}

/** The records behind the chart, too. */
export interface ReportView<T> extends Charted {
  readonly groups: readonly RecordGroup<T>[];
}

/** As many as can be told apart at a glance. */
export const mostBars = 5;

/** A report over the range of dates that all of them share: `<app-range-report [report]="diseasesReport" />` */
export interface RangeReport<
  T extends AnyRecord,
  Name extends RecordListName = RecordListName,
> extends ChartedReport<Name, ReportView<T>> {
  readonly title: string;
  readonly screenName?: ScreenName;
  /** Whose page a tap on a row opens. */
  readonly of: Pick<RecordScreens<T>, 'detailPage'>;
}

/** The page that leads to several reports: `<app-reports-landing [landing]="animalReports" />` */
export interface ReportsLanding {
  readonly title: string;
  readonly screenName: ScreenName;
  readonly charts: readonly ChartedReport[];
  readonly pages: readonly { readonly text: string; readonly page: PlainPage }[];
}
