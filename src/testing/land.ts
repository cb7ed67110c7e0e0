import { type FeedRecord } from '@/records/feed-object-base';
import { PaddockInApplication, ProductLine } from '@/records/land/lines';
import { Paddock } from '@/records/paddock';

/** Its name is its identity, too, as with all that stands here. */
export function paddock(name: string, but: Partial<Paddock> = {}): Paddock {
  return Object.assign(new Paddock(100), { externalGUID: name, name, paddockCovered: 95, ...but });
}

/** A line: `{ active: false }` for one that was taken back. */
export function onPaddock(
  name: string,
  paddockCovered: number | null = 100,
  but: FeedRecord = {},
): PaddockInApplication {
  const line = new PaddockInApplication({ paddockExternalGUID: name, paddockCovered });
  return Object.assign(line, { externalGUID: `on ${name}`, ...but });
}

export function product<P extends FeedRecord>(name: string, but: Partial<P> = {}): P {
  return { externalGUID: name, name, type: 'Global', active: true, ...but } as unknown as P;
}

/** "3 Bales of Hay" */
export function ofProduct(text: string, but: FeedRecord = {}): ProductLine {
  const [, amount, unit, productExternalGUID] = /^([\d.]+) (.+) of (.+)$/.exec(text)!;
  const line = new ProductLine({ productExternalGUID, amount: Number(amount), unit });
  return Object.assign(line, { externalGUID: text, ...but });
}
