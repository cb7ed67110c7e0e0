import { type LandRecord } from '@/records/land/land-record';
import { getAllProductsToSave, getUsedProductCabinetEntries } from '@/records/land/to-save';
import { type RecordListName } from '@/records/record-lists';

import { type SaveOptions, type RecordDraft } from '@/components/record-form/record-draft';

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
  entered: RecordDraft<T, Asked>,
  { products, cabinet }: ProductLists,
): Pick<SaveOptions<T>, 'saveFirst' | 'queueWith'> {
  return {
    async saveFirst(record) {
      const [known, entries] = await entered.lists([products, cabinet]).load();
      // What is repeated has been in the cabinet before: it was taken out since, if it isn't there.
      const first = getAllProductsToSave(record, { products: known, cabinet: entries }, entered.source());
      return { [products]: first.products, [cabinet]: first.cabinet };
    },
    async queueWith(record) {
      const [entries] = await entered.lists([cabinet]).load();
      return { [cabinet]: getUsedProductCabinetEntries(record, entries) };
    },
  };
}
