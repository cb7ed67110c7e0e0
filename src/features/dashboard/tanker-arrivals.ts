import { type Moment, type Now } from '@/core/dates/time';

/** By farm id, as the server sends them. */
export type TankerArrivals = Record<string, readonly (TankerEtaEntry | null)[] | null>;

export interface TankerEtaEntry {
  arrivalAtFarmNzt: Moment;
  /** "Actual" after the tanker has come; any other value is an estimate. */
  arrivalAtSiteStatus: string;
}

/**
 * The next estimate for each farm. It counts until the tanker has come, even if it is late. One from before today only
 * counts if there is no later one.
 */
export function nextArrivals(arrivals: TankerArrivals, { today }: Now): Map<number, Moment> {
  const next = new Map<number, Moment>();
  for (const [farmId, entries] of Object.entries(arrivals)) {
    const expected = (Array.isArray(entries) ? entries : []).flatMap((entry) =>
      entry?.arrivalAtFarmNzt && entry.arrivalAtSiteStatus !== 'Actual' ? entry.arrivalAtFarmNzt : [],
    );
    const sinceToday = expected.filter((time) => time >= today);
    if (expected.length)
      next.set(Number(farmId), sinceToday.length ? Math.min(...sinceToday) : Math.max(...expected));
  }
  return next;
}
