import { type LandRecord } from '@/records/land/land-record';
import { getAllProductsToSave, getUsedProductCabinetEntries } from '@/records/land/to-save';
import { type RecordListName } from '@/records/record-lists';

import { type SavedWith } from '@/components/record-form/answer-saver';
import { type RecordDraft } from '@/components/record-form/record-draft';

/** The lists with the products and the cabinet of a family: fertiliser, feed or sprays. */
export interface ProductLists {
  readonly products: Extract<RecordListName, 'fertiliserProducts' | 'feedProducts' | 'agrichemicalProducts'>;
  readonly cabinet: Extract<RecordListName, `${string}roductCabinetEntries`>;
}

/**
 * The products and cabinet entries that go to the server before a record of the land:
 * `draft.save(productsToSave(draft, fertiliserProducts))`
 */
export function productsToSave<T extends LandRecord, Asked extends keyof T>(
  draft: RecordDraft<T, Asked>,
  { products, cabinet }: ProductLists,
): SavedWith<T> {
  return {
    async saveFirst(record) {
      const [known, entries] = await draft.lists([products, cabinet]).load();
      // The products of a repeated record were in the cabinet. Those that are missing now were taken out since.
      const first = getAllProductsToSave(record, { products: known, cabinet: entries }, draft.source());
      return { [products]: first.products, [cabinet]: first.cabinet };
    },
    async queueWith(record) {
      const [entries] = await draft.lists([cabinet]).load();
      return { [cabinet]: getUsedProductCabinetEntries(record, entries) };
    },
  };
}
