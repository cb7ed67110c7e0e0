import { type ProductPicker } from './product-picker';
import { type Product } from '@/records/products';
import { type RecordListName } from '@/server/farm-data/record-lists';

/**
 * All that sets fertiliser, feed and sprays apart where a farm picks, keeps and makes up products. The screens are the
 * same; they read it from here.
 */
export interface ProductFamily<P extends Product> {
  readonly products: Extract<RecordListName, 'fertiliserProducts' | 'feedProducts' | 'agrichemicalProducts'>;
  readonly cabinet: Extract<RecordListName, `${string}roductCabinetEntries`>;
  readonly picker: ProductPicker<P>;
}
