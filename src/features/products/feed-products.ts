import { type OptionList } from '@/components/option-list/option-list';
import { SelectButton } from '@/components/select-button-list/select-button';
import { inGroups } from '@/core/lists/in-groups';
import type {} from '@/navigation/modals';
import { getProductManufacturers } from '@/records/land/catalogue';
import { getProductSubtitle } from '@/records/land/product-texts';
import { type FeedProduct } from '@/records/products';

import { type ProductFamily } from './product-family';

/** Asked to support grass-fed claims. */
export const feedOrigins: OptionList = {
  label: '',
  name: 'origin',
  rows: [
    [new SelectButton('NZ Origin', 'NZ'), new SelectButton('Non-NZ Origin', 'International')],
    [new SelectButton('Origin Unknown', 'Unknown')],
  ],
  required: true,
};
const origins = feedOrigins.rows.flat().map((option) => (option as SelectButton).value);

declare module '@/navigation/modals' {
  interface Modals {
    FeedCountryOfOriginModalPage: { takes: object; gives: { choice: 'Confirm'; origin: string } };
  }
}

export const feedProducts: ProductFamily<FeedProduct> = {
  products: 'feedProducts',
  cabinet: 'feedProductCabinetEntries',
  picker: {
    title: 'SELECT FEED',
    answer: 'feedProduct:selected',
    notFound:
      'Sorry we can\'t find this feed. You can add a custom feed by tapping on the "My Farm" icon then "Your Products", "Feed Products".',
    cabinet: {
      heading: 'YOUR FEED PRODUCTS',
      ifEmpty:
        'You do not currently have any feed in your feed products. Please select a feed from the list below.',
      detail: getProductSubtitle,
    },
    catalogue: {
      heading: 'AVAILABLE FEEDS',
      manufacturers: getProductManufacturers,
      together: byOrigin,
      taken: [undefined, 'All feeds in this category are in your feed products above.'],
      hint: ({ name, products }) =>
        products[0].manufacturer === 'Grown on Farm' && ['Grazed', 'Harvested and Stored'].includes(name)
          ? "Is the feed you've grown not in this list? Add a custom feed by tapping on the My Farm icon then Your Products, Feed Products."
          : undefined,
    },
  },
};

/**
 * A feed that is in the catalogue once for each origin is one entry. Others that share their name can't be told apart,
 * so they aren't offered.
 */
function byOrigin(feeds: readonly FeedProduct[]): FeedProduct[][] {
  return [...inGroups(feeds, ({ name }) => name).values()].filter(
    (some) =>
      some.length === 1 ||
      (some.length === origins.length &&
        origins.every((origin) => some.some((one) => one.origin === origin))),
  );
}
