import { InjectionToken, type Provider } from '@angular/core';

import { type FactLine } from '@/components/facts/facts.component';
import { type ProductLists } from '@/features/land/products-to-save';
import { type AnalyticsEvent } from '@/core/analytics/analytics-names';
import { type WayTo } from '@/navigation/way-to';
import { type Product } from '@/records/products';

import { type CabinetRemoval, type ProductCabinet } from './product-cabinet';
import { type ProductForm } from './product-form';
import { type ProductPicker } from './product-picker';

/**
 * All that differs between fertiliser, feed and sprays on the pages where a farm picks and keeps products. These pages
 * are the same for the three families, and get theirs from `providers: [aboutFamily(feedProducts)]`.
 */
export interface ProductFamily<P extends Product = Product> extends ProductLists {
  readonly picker: ProductPicker<P>;
  readonly list: ProductCabinet<P>;
  readonly removal: CabinetRemoval;
  readonly page: {
    readonly title: string;
    readonly of: (product: P) => WayTo;
    readonly facts: (product: P) => readonly FactLine[];
    readonly editCounts?: AnalyticsEvent;
  };
  readonly form: ProductForm<P>;
}

export const productFamily = new InjectionToken<ProductFamily>('The products that a page is about');

export function aboutFamily<P extends Product>(family: ProductFamily<P>): Provider {
  return { provide: productFamily, useValue: family };
}
