import { formatDate } from '@/core/dates/format';
import { seasonStart, seasonYearOf } from '@/core/dates/seasons';
import { addMonths, type Day, type Moment, monthOf, type Now } from '@/core/dates/time';

export type ReportDateRange = '3months' | '6months' | 'season' | 'lastSeason';

export interface ReportPeriod {
  readonly start: Day;
  /** Only last season has an end. Other periods include records that are planned for later. */
  readonly end?: Day;
}

export function periodOf(range: ReportDateRange, { time }: Now): ReportPeriod {
  const season = seasonYearOf(time);
  switch (range) {
    case '3months':
      return { start: addMonths(monthOf(time), -3) };
    case '6months':
      return { start: addMonths(monthOf(time), -6) };
    case 'season':
      return { start: seasonStart(season) };
    case 'lastSeason':
      return { start: seasonStart(season - 1), end: seasonStart(season) };
  }
}

export function isInPeriod(time: Moment, { start, end = Infinity as Day }: ReportPeriod): boolean {
  return start <= time && time < end;
}

/** True for this season, last season and the future: some range includes it. */
export function isRecent(time: Moment, now: Now): boolean {
  return time >= periodOf('lastSeason', now).start;
}

/** "Since 1 September 2026", "Last Season" */
export function periodText({ start, end }: ReportPeriod, since: 'Since' | 'since' = 'Since'): string {
  return end ? 'Last Season' : `${since} ${formatDate(start, 'D MMMM YYYY')}`;
}
