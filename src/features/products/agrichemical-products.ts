/*
 * Describes agrichemicals to the shared product screens: how they are picked, listed, removed,
 * shown and edited, and how their amounts are entered on a card. The screens get plain texts and
 * small functions that they call with a product. Most of these turn on whether a product is
 * custom, as a commercial one is known by its manufacturer and a custom one by its type, which is
 * read from its unit.
 */
import { hasOption, type OptionList, optionText } from '@/components/option-list/option-list';
import { SelectButton } from '@/components/select-button-list/select-button';
import { wayTo } from '@/navigation/way-to';
import { getProductManufacturers, isCustomProduct } from '@/records/land/catalogue';
import { AgrichemicalProduct } from '@/records/products';

import { type ProductCards } from './product-cards';
import { type ProductFamily } from './product-family';

const types: OptionList = {
  label: 'Type',
  rows: [[new SelectButton('Litres', 'Liquid'), new SelectButton('kg', 'Solid')]],
};

export const agrichemicalProducts: ProductFamily<AgrichemicalProduct> = {
  products: 'agrichemicalProducts',
  cabinet: 'agrichemicalProductCabinetEntries',
  picker: {
    title: 'SELECT CHEMICAL',
    screenName: 'AddAgrichemical_Chemical',
    searchesFrom: 2,
    notFound:
      "Sorry we can't find this product. You can add a custom product from the Land tab by tapping 'Add Custom Product' in Your Products / Agrichemical Products.",
    cabinet: { heading: 'YOUR CHEMICALS', detail: ({ manufacturer }) => manufacturer ?? '' },
    catalogue: {
      heading: 'AVAILABLE CHEMICALS',
      manufacturers: getProductManufacturers,
      taken: [
        'All products for this manufacturer are in Your Chemicals above.',
        'All products in this category are in Your Chemicals above.',
      ],
    },
  },
  list: {
    title: 'AGRICHEM PRODUCTS',
    screenName: 'YourAgrichemicalProducts',
    sections: [
      {
        heading: 'COMMERCIAL CHEMICALS',
        // This test and the one for custom chemicals are exact opposites, so a product falls in
        // one section and never in both.
        holds: (product) => !isCustomProduct(product),
        ifEmpty: "Chemicals will be visible here after you've used them in a recording.",
      },
      { heading: 'CUSTOM CHEMICALS', holds: isCustomProduct },
    ],
    // A custom product with unit 'kg' reads 'Solid', while a commercial one without a manufacturer
    // gets an empty text.
    detail: (product) => (isCustomProduct(product) ? typeText(product) : (product.manufacturer ?? '')),
    add: ['Add Custom Product'],
  },
  removal: {
    news: 'agrichemicalProductCabinetEntry:removed',
    modalMessage: 'This will remove this product from Your Agrichemical Products. Do you wish to remove it?',
    cancelText: 'No, I want to keep this chemical',
  },
  page: {
    title: 'AGRICHEMICAL',
    of: (product) => wayTo('AgrichemicalProductDetailPage', { product }),
    facts: (product) =>
      isCustomProduct(product)
        ? [{ Type: typeText(product) }]
        : [{ Category: product.category }, { Manufacturer: product.manufacturer }],
  },
  form: {
    titles: ['ADD PRODUCT', 'EDIT PRODUCT'],
    opens: (product) => wayTo('AddAgrichemicalProductPage', { product }),
    nameLabel: 'Product',
    choices: [{ field: 'unit', list: types }],
    create: (farmId) => new AgrichemicalProduct(farmId),
    defaults: { unit: 'Litres' },
    naming: {
      renaming: (name) => ({
        modalMessage: `Do you wish to update the name to "${name}" for all Agrichemical recordings?`,
        confirmText: 'Update Name',
        cancelText: 'Keep the product name the same',
      }),
    },
    counts: { screen: () => 'YourAgrichemicalProducts_AddProduct' },
  },
};

/**
 * Looks the unit up among the form's own options, so 'Litres' gives 'Liquid'. A unit that isn't an
 * option, or is missing, gives an empty text, which is why hasOption is asked before optionText.
 */
function typeText({ unit }: AgrichemicalProduct): string {
  return hasOption(types, unit) ? optionText(types, unit) : '';
}

const solidUnits = [new SelectButton('gm'), new SelectButton('kg')];
const liquidUnits = [new SelectButton('ml'), new SelectButton('Litres', 'L')];

export const chemicalCards: ProductCards<AgrichemicalProduct> = {
  picker: 'AgrichemicalSelectProductPage',
  label: 'Chemical',
  removeLabel: 'Remove Chemical',
  atMost: 10,
  name: ({ name }) => name,
  amountLabel: () => 'Amount',
  decimals: 2,
  // The product's unit decides the whole set: 'kg' offers gm and kg, 'Litres' offers ml and L. A
  // unit that isn't in the solid set, even a missing one, falls to the liquid set.
  units: ({ unit }) => (solidUnits.some(({ value }) => value === unit) ? solidUnits : liquidUnits),
};
