import { formatDate } from '@/core/dates/format';
import { milkDays } from '@/core/dates/ranges';
import { monthsSinceLastSeason } from '@/core/dates/seasons';
import { addDays, type Day, type Moment, type Now } from '@/core/dates/time';
import { withDecimals } from '@/core/texts/amount';

/**
 * Milk production and quality of a farm, as the server sends it: null is nothing. Days and months are known by their
 * start.
 */
export interface MpqFarmData {
  days?: ByTime<MpqDay>;
  months?: ByTime<MpqMonth>;
}

type ByTime<T> = Readonly<Record<string, T | null>> | null;
type MpqDay = Partial<Record<MilkMeasure, MpqMeasureValue | null>>;
type MilkMeasure = keyof typeof measures;

interface MpqMeasureValue {
  thisSeason?: number | null;
  thisSeasonLevel?: MilkLevel | null;
}

/** An alert, a grade (which costs money), or the month's average. */
export const milkLevels = ['A', 'G', 'M'] as const;
export type MilkLevel = (typeof milkLevels)[number];

interface MpqMonth extends MpqKgms {
  kgmsSeasonToDateData?: MpqKgms | null;
  fat2protein?: { thisSeason?: number | null } | null;
}

/** Kilograms of milk solids. */
interface MpqKgms {
  kgms?: { thisSeason?: number | null; percentageChange?: number | null } | null;
  kgmsTarget?: { thisSeason?: number | null; percentage?: number | null } | null;
}

const measures = { litres: 'Litres', kgms: 'KgMS', scc: 'SCC', fei: 'FEI Average' };

export const missing = '...';

/** What is known of the days and months, without those that no screen shows any more. */
export function updatedMilkFigures(stored: MpqFarmData, received: MpqFarmData | null, now: Now): MpqFarmData {
  const [firstDay] = milkDays(now.today);
  const [firstMonth] = monthsSinceLastSeason(now.time);
  return {
    ...stored,
    ...received,
    days: since(firstDay, stored.days, received?.days),
    months: since(firstMonth, stored.months, received?.months),
  };
}

function since<T>(start: Day, stored?: ByTime<T>, received?: ByTime<T>): ByTime<T> {
  const all = Object.entries({ ...stored, ...received });
  return Object.fromEntries(all.filter(([time]) => Number(time) >= start));
}

/** One measure of the last days' milk. */
export interface MeasureRow {
  readonly title: string;
  readonly columns: readonly MeasureColumn[];
}

export interface MeasureColumn {
  readonly label: string;
  readonly value: string;
  readonly level?: MilkLevel | null;
}

export function recentMilk({ days }: MpqFarmData, now: Now): MeasureRow[] {
  return Object.entries(measures).map(([measure, title]) => ({
    title,
    columns: milkDays(now.today).map((day) => {
      const { thisSeason, thisSeasonLevel } = days?.[day]?.[measure as MilkMeasure] ?? {};
      return {
        label: recentDay(day, now),
        value: written(thisSeason, measure === 'fei' ? 2 : 0),
        level: thisSeasonLevel,
      };
    }),
  }));
}

function recentDay(day: Day, { today }: Now): string {
  if (day === today) return 'Today';
  return day === addDays(today, -1) ? 'Yesterday' : formatDate(day, 'D MMM');
}

/** A month's milk solids, and those of its season up to then. */
export interface MpqMonthSummary {
  readonly timestamp: Day;
  readonly monthData: MeasureSummary;
  readonly seasonToDate: MeasureSummary;
}

/** Changes are in percent. */
export interface MeasureSummary {
  readonly valueString: string;
  readonly againstLastSeason?: number;
  readonly againstTarget?: number;
}

/** One for each month of this season and the last, also where nothing is known of it. */
export function milkMonths({ months }: MpqFarmData, now: Now): MpqMonthSummary[] {
  return monthsSinceLastSeason(now.time).map((timestamp) => {
    const month = months?.[timestamp];
    return { timestamp, monthData: solids(month), seasonToDate: solids(month?.kgmsSeasonToDateData) };
  });
}

function solids(known: MpqKgms | null | undefined): MeasureSummary {
  const { kgms, kgmsTarget } = known ?? {};
  const { thisSeason: target, percentage } = kgmsTarget ?? {};
  return {
    valueString: written(kgms?.thisSeason || undefined),
    againstLastSeason: kgms?.percentageChange ?? undefined,
    againstTarget: target && typeof percentage === 'number' ? percentage - 100 : undefined,
  };
}

/** The month's fat for each part of protein. */
export function fatToProtein({ months }: MpqFarmData): Map<Moment, string> {
  return new Map(
    Object.entries(months ?? {}).map(([month, figures]) => [
      Number(month),
      written(figures?.fat2protein?.thisSeason || undefined, 2),
    ]),
  );
}

function written(value: number | null | undefined, decimals: 0 | 2 = 0): string {
  return typeof value === 'number' ? withDecimals(value, decimals) : missing;
}
