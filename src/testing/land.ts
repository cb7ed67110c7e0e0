import { type Day } from '@/core/dates/time';
import { AgrichemicalApplicationV2 } from '@/records/agrichemical-application';
import { FeedApplication } from '@/records/feed-application';
import { type AnyRecord } from '@/records/feed-object-base';
import { FertiliserApplication } from '@/records/fertiliser-application';
import { PaddockInApplication, PaddockInFeedApplication, ProductLine } from '@/records/land/lines';
import { Paddock } from '@/records/paddock';

import { halfDay } from './treatments';

/** As for everything in this file, its name is also its id. */
export function paddock(name: string, but: Partial<Paddock> = {}): Paddock {
  return Object.assign(new Paddock(100), { externalGUID: name, name, paddockCovered: 95, ...but });
}

/** A paddock line; `{ active: false }` for a removed one. */
export function onPaddock(
  name: string,
  paddockCovered: number | null = 100,
  but: AnyRecord = {},
): PaddockInApplication {
  const line = new PaddockInApplication({ paddockExternalGUID: name, paddockCovered });
  return Object.assign(line, { externalGUID: `on ${name}`, ...but });
}

export function product<P extends AnyRecord>(name: string, but: Partial<P> = {}): P {
  return { externalGUID: name, name, type: 'Global', active: true, ...but } as unknown as P;
}

/** "3 Bales of Hay" */
export function ofProduct(text: string, but: AnyRecord = {}): ProductLine {
  const [, amount, unit, productExternalGUID] = /^([\d.]+) (.+) of (.+)$/.exec(text)!;
  const line = new ProductLine({ productExternalGUID, amount: Number(amount), unit });
  return Object.assign(line, { externalGUID: text, ...but });
}

/** "3 Jun" is a day of 2024. */
export const day = (text: string) => halfDay(`${text} AM`) as number as Day;

/** "1/2 of North", "40% of North", "250 m2 of North" or all of it, by Herd A. */
export function grazed(where: string, on: string, feedingDuration = 'AM'): FeedApplication {
  const [, areaGrazed = '1', unit, paddockExternalGUID] = /^(?:([\d/]+)(%| m2)? of )?(.+)$/.exec(where)!;
  const areaType = unit === '%' ? 'Percentage' : unit ? 'Square Metres' : 'Fractions';
  return Object.assign(new FeedApplication(100), {
    paddock: new PaddockInFeedApplication({ paddockExternalGUID, areaType, areaGrazed }),
    groupMobName: 'Herd A',
    feedLocation: 'Paddock',
    feedingDuration,
    appliedDate: day(on),
  });
}

export function spread(
  productName: string,
  where: PaddockInApplication[],
  on: string,
): FertiliserApplication {
  return Object.assign(new FertiliserApplication(100), {
    product: { externalGUID: productName },
    paddocks: where,
    appliedDate: day(on),
  });
}

/** "3 Jun PM", after which stock has to stay off for some days. */
export function sprayed(
  where: PaddockInApplication[],
  on: string,
  withholdingPeriod: number,
): AgrichemicalApplicationV2 {
  return Object.assign(new AgrichemicalApplicationV2(100), {
    paddocks: where,
    appliedDate: halfDay(on),
    withholdingPeriod,
  });
}
