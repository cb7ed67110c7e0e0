/*
 * Describes feed to the shared product screens and gives the card on which an amount of feed is
 * entered. Feed differs from the other products in two ways. Its origin decides which section
 * lists it and how the catalogue groups it, and the fate of a crop decides its unit and subtype.
 * Grazed crops have a fixed unit, so the form doesn't ask for one and the detail page leaves it
 * blank.
 */
import { type OptionList } from '@/components/option-list/option-list';
import { SelectButton } from '@/components/select-button-list/select-button';
import { inGroups } from '@/core/lists/in-groups';
import { wayTo } from '@/navigation/way-to';
import { getProductManufacturers, isCustomProduct } from '@/records/land/catalogue';
import { getProductLongName, getProductSubtitle } from '@/features/land/product-texts';
import { FeedProduct } from '@/records/products';

import { type ProductCards } from './product-cards';
import { type ProductFamily } from './product-family';

/** Needed for grass-fed claims. */
export const feedOrigins: OptionList = {
  label: '',
  rows: [
    [new SelectButton('NZ Origin', 'NZ'), new SelectButton('Non-NZ Origin', 'International')],
    [new SelectButton('Origin Unknown', 'Unknown')],
  ],
  required: true,
};
/**
 * The stored values, 'NZ Origin', 'Non-NZ Origin' and 'Origin Unknown', not the texts on the
 * buttons. The cast holds because each row above has only SelectButtons; a plain string, as in the
 * lists below, would give undefined here.
 */
const origins = feedOrigins.rows.flat().map((option) => (option as SelectButton).value);

const fatesOfCrop: OptionList = {
  label: 'Fate of Crop',
  rows: [['Grazed', 'Harvested and Stored']],
  required: true,
};
const harvestUnits: OptionList = {
  label: 'Unit of Measure',
  rows: [['kgDM', 'Bales']],
  required: true,
};
const howToFill = "Feeds will be visible here after you've used them in a recording.";

/**
 * Adds this modal to the app's typed list of modals, so that its name, parameters and result are
 * checked at compile time. It has no effect at run time.
 */
declare module '@/navigation/modals' {
  interface Modals {
    FeedCountryOfOriginModalPage: { params: object; result: { choice: 'Confirm'; origin: string } };
  }
}

export const feedProducts: ProductFamily<FeedProduct> = {
  products: 'feedProducts',
  cabinet: 'feedProductCabinetEntries',
  picker: {
    title: 'SELECT FEED',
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
      // Shown only in the two groups named after a fate of crop. The first product speaks for the
      // whole group, so a group must not be empty.
      hint: ({ name, products }) =>
        products[0].manufacturer === 'Grown on Farm' && ['Grazed', 'Harvested and Stored'].includes(name)
          ? "Is the feed you've grown not in this list? Add a custom feed by tapping on the My Farm icon then Your Products, Feed Products."
          : undefined,
    },
  },
  list: {
    title: 'YOUR FEED PRODUCTS',
    screenName: 'YourFeedProducts',
    sections: [
      {
        heading: 'BROUGHT ONTO FARM',
        // A feed without an origin counts as brought onto the farm, since only 'Kestrow' puts it
        // in the next section. Custom feeds are kept out of both, whatever their origin, so no
        // feed is listed twice.
        holds: (feed) => !isCustomProduct(feed) && feed.origin !== 'Kestrow',
        ifEmpty: howToFill,
        isAll: true,
      },
      {
        heading: 'GROWN ON FARM',
        holds: (feed) => !isCustomProduct(feed) && feed.origin === 'Kestrow',
        ifEmpty: howToFill,
        isAll: true,
      },
      { heading: 'CUSTOM FEED', holds: isCustomProduct },
    ],
    detail: getProductSubtitle,
    add: ['Add Custom Feed', 'AddCustomFeedProductStarted'],
  },
  removal: {
    news: 'feedProductCabinetEntry:removed',
    modalMessage: 'This will remove this feed from Your Feed Products. Do you wish to remove it?',
    cancelText: 'No, I want to keep this feed',
  },
  page: {
    title: 'FEED',
    of: (product) => wayTo('FeedProductDetailPage', { product }),
    facts: ({ category, unit }) => [
      { 'Fate of Crop': category },
      { 'Unit of Measure': isGrazed({ category }) ? undefined : unit },
    ],
  },
  form: {
    titles: ['ADD CUSTOM FEED', 'EDIT CUSTOM FEED'],
    opens: (product) => wayTo('AddFeedProductPage', { product }),
    nameLabel: 'Crop Grown',
    choices: [
      { field: 'category', list: fatesOfCrop },
      { field: 'unit', list: harvestUnits, isAsked: (feed) => !isGrazed(feed) },
    ],
    create: (farmId) => new FeedProduct(farmId),
    defaults: { category: 'Grazed' },
    // The unit question is skipped for a grazed crop, so its unit has to come from here. For a
    // harvested crop this adds nothing, and the unit stays a matter for the form.
    derive: (feed) => (isGrazed(feed) ? { unit: 'Square Metres' } : {}),
    // Changes the feed it is given. The void drops the value of the assignment, so nothing is
    // returned.
    complete: (feed) => void (feed.subType = isGrazed(feed) ? 'Feed Grazed' : 'Feed Fed'),
    naming: {
      within: 'category',
      renaming: (name) => ({
        modalMessage: `Do you wish to update the name to "${name}" for all feed recordings?`,
        confirmText: 'Yes',
        cancelText: 'No, keep the feed name the same',
      }),
    },
    counts: { screen: () => 'YourFeedProducts_AddProducts' },
    savedCounts: ['AddCustomFeedProductSave', 'EditCustomFeedProductSave'],
  },
};

/**
 * Takes a partial feed, so it can also be asked before a category is chosen. Such a feed counts as
 * not grazed.
 */
function isGrazed({ category }: Partial<FeedProduct>): boolean {
  return category === 'Grazed';
}

/**
 * Groups products by name. A feed with one product for each origin becomes one entry. Other products with the same name
 * can't be told apart, so they are left out.
 */
function byOrigin(feeds: readonly FeedProduct[]): FeedProduct[][] {
  // With three origins, a name held by three feeds passes only if each origin occurs, which then
  // means exactly once. Two feeds of one name, or three of which two share an origin, are dropped.
  // A name held by a single feed passes whatever its origin.
  return [...inGroups(feeds, ({ name }) => name).values()].filter(
    (some) =>
      some.length === 1 ||
      (some.length === origins.length &&
        origins.every((origin) => some.some((one) => one.origin === origin))),
  );
}

export const feedCards = (isOptional: boolean): ProductCards<FeedProduct> => ({
  picker: 'FeedSelectProductPage',
  label: isOptional ? 'Supplementary Feed (Optional)' : 'Supplementary Feed',
  removeLabel: 'Remove Feed',
  atMost: 20,
  name: getProductLongName,
  // A feed in bales reads 'Total Amount (Bales)'; without a unit the brackets go too.
  amountLabel: ({ unit }) => (unit ? `Total Amount (${unit})` : 'Total Amount'),
  decimals: 1,
});
