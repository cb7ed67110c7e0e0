/*
 * Describes fertilisers to the shared product screens, from picking and listing to removing and
 * editing. The subtype leads: commercial products are grouped by manufacturer in the picker, while
 * effluent and other products get groups of their own, and the cabinet list is split along the
 * same three subtypes. The form for custom products adds nutrient percentages and a rate unit,
 * which the nutrient estimates use later.
 */
import { type OptionList } from '@/components/option-list/option-list';
import { SelectButton } from '@/components/select-button-list/select-button';
import { wayTo } from '@/navigation/way-to';
import { getFertiliserManufacturers, isCustomProduct } from '@/records/land/catalogue';
import { FertiliserProduct } from '@/records/products';

import { type ProductFamily } from './product-family';

const howToAdd =
  'You can add a custom product by tapping on My Farm then Your Products, Fertiliser Products.';

const howToFill = "Products will be visible here after you've used them in an application.";

/**
 * The stored value is the full rate unit. The estimates compare it with 'kg/ha' to choose between
 * kg and L, so changing the value here would turn solids into liquids there.
 */
const rateUnits: OptionList = {
  label: '',
  rows: [[new SelectButton('kg/ha', 'Solid'), new SelectButton('litres/ha', 'Liquid')]],
  required: true,
};

export const fertiliserProducts: ProductFamily<FertiliserProduct> = {
  products: 'fertiliserProducts',
  cabinet: 'productCabinetEntries',
  picker: {
    title: 'SELECT PRODUCT',
    notFound: `Sorry we can't find this product. ${howToAdd}`,
    cabinet: {
      heading: 'YOUR FERTILISER PRODUCTS',
      ifEmpty:
        'You do not currently have any products in Your Fertiliser Products. Please select a product from the list below.',
    },
    catalogue: {
      heading: 'AVAILABLE PRODUCTS',
      manufacturers: getFertiliserManufacturers,
      taken: [
        'All products for this manufacturer are in Your Fertiliser Products above.',
        'All products in this category are in Your Fertiliser Products above.',
      ],
    },
    // Gives both groups even when one has no products, so the text for a group with nothing left
    // can still be shown. The name is matched against subType and also put in lower case into that
    // text, as in "All 'effluent' products". Only 'Other' carries the hint about adding a product.
    others: (products) =>
      ['Effluent', 'Other'].map((name) => ({
        name,
        products: products.filter(({ subType }) => subType === name),
        taken: `All '${name.toLowerCase()}' products are in Your Fertiliser Products above.`,
        hint: name === 'Other' ? howToAdd : undefined,
      })),
  },
  list: {
    title: 'YOUR FERT PRODUCTS',
    screenName: 'YourFertiliserProducts',
    sections: [
      { heading: 'COMMERCIAL PRODUCTS', holds: isOf('Commercial'), ifEmpty: howToFill },
      { heading: 'EFFLUENT', holds: isOf('Effluent'), ifEmpty: howToFill, isAll: true },
      { heading: 'OTHER PRODUCTS', holds: isOf('Other') },
    ],
    // Urea from Alpha in category Nitrogen reads 'Alpha - Nitrogen'. Effluent and other products
    // show their name alone.
    detail: ({ subType, manufacturer, category }) =>
      subType === 'Commercial' ? `${manufacturer ?? ''} - ${category ?? ''}` : '',
    add: ['Add Custom Product', 'AddCustomFertProductStarted'],
  },
  removal: {
    news: 'fertiliserProductCabinetEntry:removed',
    modalMessage: 'This will remove this product from Your Fertiliser Products. Do you wish to remove it?',
    cancelText: 'No, I want to keep this product',
  },
  page: {
    title: 'PRODUCT',
    of: (product) => wayTo('FertiliserProductDetailPage', { product }),
    // A custom product has no manufacturer or category to show, so it gets no facts at all.
    facts: (product) =>
      isCustomProduct(product)
        ? []
        : [{ Manufacturer: product.manufacturer }, { 'Product Category': product.category }],
    editCounts: 'EditCustomFertProductSave',
  },
  form: {
    titles: ['ADD PRODUCT', 'EDIT PRODUCT'],
    opens: (product) => wayTo('AddFertiliserProductPage', { product }),
    nameLabel: 'Name',
    choices: [{ field: 'rateUnit', list: rateUnits }],
    percentages: [
      ['nitrogenPercent', 'Nitrogen (N) %'],
      ['phosphorusPercent', 'Phosphorus (P) %'],
      ['potassiumPercent', 'Potassium (K) %'],
      ['sulphurPercent', 'Sulphur (S) %'],
      ['calciumPercent', 'Calcium (Ca) %'],
      ['magnesiumPercent', 'Magnesium (Mg) %'],
    ],
    create: (farmId) => new FertiliserProduct(farmId),
    defaults: { rateUnit: 'kg/ha' },
    naming: {
      renaming: (name) => ({
        modalMessage: `Do you wish to update the name to "${name}" for all Fertiliser recordings?`,
        confirmText: 'Update Name',
        cancelText: 'No, keep the product name the same',
      }),
    },
    counts: { screen: () => 'YourFertiliserProducts_AddProduct', save: ['AddCustomFertProductSave'] },
  },
};

/**
 * Makes the test for one section. It is called while fertiliserProducts above is being built,
 * which works only because function declarations are hoisted; as a const arrow function it would
 * throw when the module loads. The match is exact, so a product with a subtype outside the three
 * is listed in no section.
 */
function isOf(subType: string): (product: FertiliserProduct) => boolean {
  return (product) => product.subType === subType;
}
