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

/** A number in large type, and what it counts: "31", "Total Cases Since 1 September 2026". */
export interface Figure {
  readonly figure: string;
  readonly caption: Message;
}

/** When the bar is tapped, its figure replaces the total. */
export interface Bar extends Figure {
  readonly of: string | Day;
  readonly value: number;
}

export interface ReportChart {
  readonly total: Figure;
  readonly bars: readonly Bar[];
  /** Each bar is a month, and `of` its start. */
  readonly isByMonth?: boolean;
  /** What the figures don't include, and how the user can change that. */
  readonly leavesOut?: LinkedWords;
}

/** A chart of a farm's records, shown on the report's own page and on the page that links to it. */
export interface ChartedReport<Name extends RecordListName = RecordListName, Shown = Charted> {
  /** The lists that `view` needs. */
  readonly lists: readonly Name[];
  readonly countedAs?: CountedReport;
  readonly view: (farm: RecordsNamed<Name>, period: ReportPeriod, now: Now) => Shown;
}

export interface Charted {
  /** A text if there is nothing to draw. */
  readonly chart: ReportChart | string;
  /** Nothing to draw in any range. */
  readonly isUnused?: boolean;
}

/** A chart on another page, with a link to its report. */
export interface LinkedReport {
  readonly report: ChartedReport;
  readonly link: MenuEntry;
}

export type LinkedChart = LinkedReport & Charted;

/** For a period without records. `dates` are those of all records. */
export function emptyChart(
  dates: readonly Moment[],
  now: Now,
  inPeriod: string,
  inAnyPeriod: string,
): Charted {
  const isUnused = !dates.some((date) => isRecent(date, now));
  return { chart: isUnused ? inAnyPeriod : `${inPeriod} Try selecting another time period.`, isUnused };
}

/** With the records behind the chart. */
export interface ReportView<T> extends Charted {
  readonly groups: readonly RecordGroup<T>[];
}

/** More couldn't be told apart at a glance. */
export const mostBars = 5;

/** A report with the date range that all reports share: `<app-range-report [report]="diseasesReport" />` */
export interface RangeReport<
  T extends AnyRecord,
  Name extends RecordListName = RecordListName,
> extends ChartedReport<Name, ReportView<T>> {
  readonly title: string;
  readonly screenName?: ScreenName;
  /** The page that a tap on a row opens. */
  readonly of: Pick<RecordScreens<T>, 'detailPage'>;
}

/** A page that links to several reports: `<app-reports-landing [landing]="animalReports" />` */
export interface ReportsLanding {
  readonly title: string;
  readonly screenName: ScreenName;
  readonly charts: readonly ChartedReport[];
  readonly pages: readonly { readonly text: string; readonly page: PlainPage }[];
}
