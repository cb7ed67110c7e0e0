import { orElse, type RecordSection, section } from '@/components/record-list/record-tabs';
import { type AnalyticsEvent, type ScreenName } from '@/core/analytics/analytics-names';
import { type Topic } from '@/core/events/topics';
import { type RecordChange } from '@/actions/record-action';
import { removal } from '@/actions/removal';
import { compareProductNames, getProduct } from '@/records/land/catalogue';
import { type Product, ProductCabinetEntry } from '@/records/products';

import { type ProductFamily } from './product-family';

/** Texts and sections of a family's list of products. */
export interface ProductCabinet<P extends Product> {
  readonly title: string;
  readonly screenName: ScreenName;
  readonly sections: readonly CabinetSection<P>[];
  readonly detail: (product: P) => string;
  /** The button for a new product of the farm's own, and its analytics event. */
  readonly add: readonly [text: string, counts?: AnalyticsEvent];
}

/** The question before a product is removed from the cabinet, and the event that is published afterwards. */
export interface CabinetRemoval {
  readonly news: Extract<Topic, `${string}CabinetEntry:removed`>;
  readonly modalMessage: string;
  readonly cancelText: string;
}

interface CabinetSection<P extends Product> {
  readonly heading: string;
  readonly holds: (product: P) => boolean;
  readonly ifEmpty?: string;
  /** The products have no detail page. */
  readonly isAll?: boolean;
}

/** The cabinet entry of a farm's own product. */
export function entryOf({ farm, externalGUID }: Product): ProductCabinetEntry {
  return new ProductCabinetEntry(farm!.idFarmLogical!, externalGUID);
}

/** Only removes the cabinet entry. The product stays, as records still refer to it. */
export function removalFrom({ cabinet, removal: { news, ...question } }: ProductFamily) {
  return removal<ProductCabinetEntry>(
    { of: { listName: cabinet }, ifRefused: 'drop', event: news },
    () => question,
  );
}

export function cabinetSections<P extends Product>(
  list: ProductCabinet<P>,
  remove: RecordChange<ProductCabinetEntry>,
  entries: readonly ProductCabinetEntry[],
  products: readonly P[],
): RecordSection<ProductCabinetEntry>[] {
  const kept = entries
    .flatMap((entry) => {
      const product = getProduct(entry.product.externalGUID, products);
      return product ? { entry, product } : [];
    })
    .sort((one, other) => compareProductNames(one.product, other.product));
  const productOf = new Map(kept.map(({ entry, product }) => [entry, product]));
  return list.sections.map(({ heading, holds, ifEmpty = '', isAll }) => {
    const own = kept.filter(({ product }) => holds(product)).map(({ entry }) => entry);
    const rows = section(heading, own, (entry) => {
      const product = productOf.get(entry)!;
      return { name: product.name, detail: list.detail(product), isAll, before: [remove] };
    });
    return orElse(rows, ifEmpty);
  });
}
