// The topics that this file adds to.
import type {} from '@/core/events/topics';

import { type FarmReference, FeedObjectBase } from './feed-object-base';
import { cabinetMerging } from './merge/merged-applications';
import { recordKind } from './record-kind';
import { texts } from './normalise';

/**
 * A product in a farm's fertiliser, feed or agrichemical cabinet. Its identity is made of farm and product, so adding a
 * product again doesn't give a second entry.
 */
export class ProductCabinetEntry extends FeedObjectBase {
  active = true;
  farm: FarmReference;
  product: { externalGUID: string };

  constructor(farmId: number, productExternalGUID: string) {
    super();
    this.externalGUID = `${farmId}:${productExternalGUID}`;
    this.farm = { idFarmLogical: farmId };
    this.product = { externalGUID: productExternalGUID };
  }
}

/** A product of the co-operative's catalogue or, like each new one, of the farm's own. */
export abstract class Product extends FeedObjectBase {
  active = true;
  farm?: FarmReference;
  /** "Global" for the catalogue. A farm's own products have "Custom" or none. */
  declare type?: string;
  declare name: string;
  declare manufacturer?: string | null;
  declare category?: string | null;

  constructor(farmId?: number) {
    super();
    this.farm = farmId === undefined ? {} : { idFarmLogical: farmId };
  }
}

export class FertiliserProduct extends Product {
  /** "Commercial", "Effluent" or "Other" */
  subType = 'Other';
  /** "kg/ha" or "litres/ha" */
  declare rateUnit?: string;
  /** "Liquid" for liquid effluent. */
  declare effluentType?: string | null;

  // In percent of weight.
  declare nitrogenPercent?: number | null;
  declare phosphorusPercent?: number | null;
  declare potassiumPercent?: number | null;
  declare sulphurPercent?: number | null;
  declare calciumPercent?: number | null;
  declare magnesiumPercent?: number | null;
}

export class FeedProduct extends Product {
  override type = 'Custom';
  /**
   * "Kestrow" if it was grown on the farm. Some feeds are in the catalogue three times, with "NZ Origin", "Non-NZ
   * Origin" and "Origin Unknown"; the others have a manufacturer.
   */
  origin: string | null = 'Kestrow';
  /** "Feed Grazed" or "Feed Fed"; only for the farm's own. */
  declare subType?: string;
  /** "Square Metres" for grazed crops, otherwise "kgDM", "Bales", "Litres" and others. */
  declare unit: string;
}

export class AgrichemicalProduct extends Product {
  override type = 'Custom';
  /** "Litres" or "kg" */
  declare unit: string;
}

const cabinet = {
  apiProperty: 'productCabinetEntries',
  fallbacks: { product: {} },
  mergeRules: cabinetMerging,
} as const;

export const fertiliserCabinetKind = recordKind<ProductCabinetEntry>({
  ...cabinet,
  modelName: 'QLApiProductCabinetEntry',
  channel: 'TORV_FERTILISER_PRODUCT_CABINET',
  methodName: 'upsertProductCabinetEntry',
  methodNameBatch: 'upsertProductCabinetEntries',
});

export const feedCabinetKind = recordKind<ProductCabinetEntry>({
  ...cabinet,
  modelName: 'QLApiFeedProductCabinetEntry',
  channel: 'TORV_FEED_PRODUCT_CABINET',
  methodName: 'upsertFeedProductCabinetEntry',
  methodNameBatch: 'upsertFeedProductCabinetEntries',
});

export const agrichemicalCabinetKind = recordKind<ProductCabinetEntry>({
  ...cabinet,
  modelName: 'QLApiAgrichemicalProductCabinetEntry',
  channel: 'TORV_AGRICHEMICAL_PRODUCT_CABINET',
  methodName: 'upsertAgrichemicalProductCabinetEntry',
  methodNameBatch: 'upsertAgrichemicalProductCabinetEntries',
});

const productBlanks = { name: '', ...texts('manufacturer', 'category', 'rateUnit') } as const;

export const fertiliserProductKind = recordKind<FertiliserProduct>({
  modelName: 'QLApiFertiliserProduct',
  channel: 'TORV_FERTILISER_PRODUCTS_CUSTOM',
  methodName: 'upsertCustomFertiliserProduct',
  methodNameBatch: 'upsertCustomFertiliserProducts',
  apiProperty: 'fertiliserProducts',
  fallbacks: productBlanks,
});

export const feedProductKind = recordKind<FeedProduct>({
  modelName: 'QLApiFeedProduct',
  channel: 'TORV_FEED_PRODUCTS_CUSTOM',
  methodName: 'upsertCustomFeedProduct',
  methodNameBatch: 'upsertCustomFeedProducts',
  apiProperty: 'feedProducts',
  fallbacks: productBlanks,
  dependents: [[['category'], ['unit']]],
});

export const agrichemicalProductKind = recordKind<AgrichemicalProduct>({
  modelName: 'QLApiFeedAgrichemicalProduct',
  channel: 'TORV_AGRICHEMICAL_PRODUCTS_CUSTOM',
  methodName: 'upsertCustomAgrichemicalProduct',
  methodNameBatch: 'upsertCustomAgrichemicalProducts',
  apiProperty: 'agrichemicalProducts',
  fallbacks: productBlanks,
});

declare module '@/core/events/topics' {
  interface Topics {
    'fertiliserProductCabinetEntry:removed': [entry: ProductCabinetEntry];
    'feedProductCabinetEntry:removed': [entry: ProductCabinetEntry];
    'agrichemicalProductCabinetEntry:removed': [entry: ProductCabinetEntry];
  }
}
