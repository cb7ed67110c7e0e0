import { type Signal } from '@angular/core';

import { followRecord } from '@/components/record-detail/follow-records';
import { type RecordPage, type ShownPage } from '@/components/record-detail/record-detail.component';
import { type Now } from '@/core/dates/time';
import { type Page } from '@/navigation/pages/page';
import { type LandChoice } from '@/records/land/land-record';
import { type RecordsOf } from '@/records/record-lists';

import { type ProductLists } from './saved-first';

type LandList = 'feedApplications' | 'fertiliserApplications' | 'agrichemicalApplicationsV2';
type ProductList = ProductLists['products'];
type CabinetList = ProductLists['cabinet'];

/**
 * As `followRecord`, for a page that also names paddocks and products:
 * `shown = followLandRecord(this, 'feedApplications', this.application, feedPage, 'feedProducts', 'feedProductCabinetEntries')`
 */
export function followLandRecord<
  Own extends LandList,
  Products extends ProductList,
  Shown extends RecordPage<RecordsOf<Own>[number]>,
>(
  page: Page,
  own: Own,
  opened: () => RecordsOf<Own>[number],
  describe: (
    record: RecordsOf<Own>[number],
    choice: Omit<LandChoice, 'products'> & { readonly products: RecordsOf<Products> },
    now: Now,
  ) => Shown,
  products: Products,
  cabinet: CabinetList,
): Signal<ShownPage<RecordsOf<Own>[number], Shown>> {
  return followRecord<Own, Shown, 'allPaddocks' | Products | CabinetList>(
    page,
    own,
    opened,
    (record, farm, now) => {
      const choice = {
        paddocks: farm?.allPaddocks ?? [],
        products: farm?.[products] ?? ([] as unknown as RecordsOf<Products>),
        cabinet: farm?.[cabinet] ?? [],
      };
      return describe(record, choice, now);
    },
    'allPaddocks',
    products,
    cabinet,
  );
}
