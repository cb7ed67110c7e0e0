import { type FarmReference, FeedObjectBase } from './feed-object-base';

/**
 * A product that a farm keeps in its fertiliser, feed or agrichemical cabinet. Its identity is made of farm and
 * product, so adding a product again doesn't give a second entry.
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

/** A product that a farm has made up for itself; the page that creates it says for which farm. */
abstract class CustomProduct extends FeedObjectBase {
  active = true;
  farm: FarmReference = {};
}

export class FertiliserProduct extends CustomProduct {}
export class FeedProduct extends CustomProduct {}
export class AgrichemicalProduct extends CustomProduct {}

/** The products of one category, as the pickers and cabinets show them. */
export class ProductCategoryGroup {
  name = '';
  products: FertiliserProduct[] = [];
  feedProducts: FeedProduct[] = [];
  filteredFeedProducts: FeedProduct[] = [];
  agrichemicalProducts: AgrichemicalProduct[] = [];
  filteredAgrichemicalProducts: AgrichemicalProduct[] = [];
}

export class ProductManufacturerGroup {
  name = '';
  categories: ProductCategoryGroup[] = [];
}
