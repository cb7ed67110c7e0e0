import { formatDate } from '@/core/dates/format';
import { milkDays } from '@/core/dates/ranges';
import { monthsSinceLastSeason } from '@/core/dates/seasons';
import { addDays, type Day, type Moment, type Now } from '@/core/dates/time';
import { withDecimals } from '@/core/texts/amount';

/** A farm's milk production and quality, as the server sends it. Days and months are keyed by their start. */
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

/** Alert, grade (which costs money) and month's average. */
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

/** Merges an update. Drops days and months that are too old for any screen. */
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

/** The milk solids of a month, and of its season up to the end of that month. */
export interface MpqMonthSummary {
  readonly timestamp: Day;
  readonly monthData: MeasureSummary;
  readonly seasonToDate: MeasureSummary;
}

/** Comparisons are in percent. */
export interface MeasureSummary {
  readonly valueString: string;
  readonly againstLastSeason?: number;
  readonly againstTarget?: number;
}

/** For each month of this season and the last, with or without data. */
export function milkMonths({ months }: MpqFarmData, now: Now): MpqMonthSummary[] {
  return monthsSinceLastSeason(now.time).map((timestamp) => {
    const month = months?.[timestamp];
    return { timestamp, monthData: solids(month), seasonToDate: solids(month?.kgmsSeasonToDateData) };
  });
}

function solids(figures: MpqKgms | null | undefined): MeasureSummary {
  const { kgms, kgmsTarget } = figures ?? {};
  const { thisSeason: target, percentage } = kgmsTarget ?? {};
  return {
    valueString: written(kgms?.thisSeason || undefined),
    againstLastSeason: kgms?.percentageChange ?? undefined,
    againstTarget: target && typeof percentage === 'number' ? percentage - 100 : undefined,
  };
}

/** Fat per part of protein, by month. */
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
