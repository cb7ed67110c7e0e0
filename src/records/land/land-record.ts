import { type FeedRecord } from '../feed-object-base';
import { type Paddock } from '../paddock';
import { type Product, type ProductCabinetEntry } from '../products';
import { type PaddockInApplication, type PaddockInFeedApplication, type ProductLine } from './lines';

/** Fertiliser, feed and sprays, each with some of these. */
export interface LandRecord extends FeedRecord {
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
