import { computed, type Signal } from '@angular/core';

import { type ProductLists } from './saved-first';
import { type Now } from '@/core/dates/time';
import { type Page } from '@/navigation/pages/page';
import { type Paddock } from '@/records/paddock';
import { type ProductCabinetEntry } from '@/records/products';
import { type RecordsOf } from '@/records/record-lists';

import { followRecords } from '@/components/record-detail/follow-records';

type LandList = 'feedApplications' | 'fertiliserApplications' | 'agrichemicalApplicationsV2';
type ProductList = ProductLists['products'];
type CabinetList = ProductLists['cabinet'];

/** A record of the land, and what its farm has to choose from; that is nothing while it loads. */
export interface FollowedLandRecord<Own extends LandList, Products extends ProductList> {
  readonly record: RecordsOf<Own>[number];
  readonly now: Now;
  readonly choice: {
    readonly paddocks: readonly Paddock[];
    readonly products: RecordsOf<Products>;
    readonly cabinet: readonly ProductCabinetEntry[];
  };
}

/**
 * As `followRecords`, for a page that also names paddocks and products:
 * `followLandRecord(this, 'feedApplications', () => this.application(), 'feedProducts', 'feedProductCabinetEntries')`
 */
export function followLandRecord<Own extends LandList, Products extends ProductList>(
  page: Page,
  own: Own,
  opened: () => RecordsOf<Own>[number],
  products: Products,
  cabinet: CabinetList,
): Signal<FollowedLandRecord<Own, Products>> {
  const followed = followRecords<Own, 'allPaddocks' | Products | CabinetList>(
    page,
    own,
    () => [opened()] as RecordsOf<Own>,
    'allPaddocks',
    products,
    cabinet,
  );
  return computed(() => {
    const { records, now, farm } = followed();
    const choice = {
      paddocks: farm?.allPaddocks ?? [],
      products: farm?.[products] ?? ([] as unknown as RecordsOf<Products>),
      cabinet: farm?.[cabinet] ?? [],
    };
    return { record: records[0], now, choice };
  });
}
