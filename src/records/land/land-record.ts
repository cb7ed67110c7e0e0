import { type AnyRecord } from '../feed-object-base';
import { type Paddock } from '../paddock';
import { type Product, type ProductCabinetEntry } from '../products';
import { type PaddockInApplication, type PaddockInFeedApplication, type ProductLine } from './lines';

/** What names paddocks or products, each kind with some of these. */
export interface LandRecord extends AnyRecord {
  paddockExternalGUID?: string | null;
  paddocks?: PaddockInApplication[];
  paddock?: PaddockInFeedApplication | null;
  products?: ProductLine[];
  product?: { externalGUID?: string };
}

/** What a farm has to choose from. */
export interface LandChoice {
  readonly paddocks: readonly Paddock[];
  readonly products: readonly Product[];
  readonly cabinet: readonly ProductCabinetEntry[];
}

/** Nothing of a list that is still loading. */
export function landChoice<P extends Product>(
  paddocks: readonly Paddock[] = [],
  products: readonly P[] = [],
  cabinet: readonly ProductCabinetEntry[] = [],
) {
  return { paddocks, products, cabinet } satisfies LandChoice;
}
