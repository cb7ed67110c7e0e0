import { type Moment } from '@/core/dates/time';

/** By farm id, as the server sends them. */
export type TankerArrivals = Record<string, readonly (TankerEtaEntry | null)[] | null>;

export interface TankerEtaEntry {
  arrivalAtFarmNzt: Moment;
  /** "Actual" when the tanker was there; anything else is an estimate. */
  arrivalAtSiteStatus: string;
}

/** The tanker may be late: it is expected until it has come. */
export function nextArrivals(arrivals: TankerArrivals): Map<number, Moment> {
  const next = new Map<number, Moment>();
  for (const [farmId, entries] of Object.entries(arrivals)) {
    const expected = (entries ?? []).flatMap((entry) =>
      entry?.arrivalAtFarmNzt && entry.arrivalAtSiteStatus !== 'Actual' ? entry.arrivalAtFarmNzt : [],
    );
    if (expected.length) next.set(Number(farmId), Math.min(...expected));
  }
  return next;
}
