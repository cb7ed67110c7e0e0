import { type AnyRecord } from '../feed-object-base';
import { type Paddock } from '../paddock';
import { type Product, type ProductCabinetEntry } from '../products';
import { type PaddockInApplication, type PaddockInFeedApplication, type ProductLine } from './lines';

/** Any record that names paddocks or products. Each kind has some of these fields. */
export interface LandRecord extends AnyRecord {
  paddockExternalGUID?: string | null;
  paddocks?: PaddockInApplication[];
  paddock?: PaddockInFeedApplication | null;
  products?: ProductLine[];
  product?: { externalGUID?: string };
  amountApplied?: number | null;
}

/** A farm's paddocks and products. */
export interface LandChoice {
  readonly paddocks: readonly Paddock[];
  readonly products: readonly Product[];
  readonly cabinet: readonly ProductCabinetEntry[];
}

/** A list that is still loading is `undefined`, and counts as empty. */
export function landChoice<P extends Product>(
  paddocks: readonly Paddock[] = [],
  products: readonly P[] = [],
  cabinet: readonly ProductCabinetEntry[] = [],
) {
  return { paddocks, products, cabinet } satisfies LandChoice;
}
