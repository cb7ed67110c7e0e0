import { getFertiliserManufacturers } from '@/records/land/catalogue';
import { type FertiliserProduct } from '@/records/products';

import { type ProductFamily } from './product-family';

const howToAdd =
  'You can add a custom product by tapping on My Farm then Your Products, Fertiliser Products.';

export const fertiliserProducts: ProductFamily<FertiliserProduct> = {
  products: 'fertiliserProducts',
  cabinet: 'productCabinetEntries',
  picker: {
    title: 'SELECT PRODUCT',
    answer: 'applicationProduct:selected',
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
    others: (products) =>
      ['Effluent', 'Other'].map((name) => ({
        name,
        products: products.filter(({ subType }) => subType === name),
        taken: `All '${name.toLowerCase()}' products are in Your Fertiliser Products above.`,
        hint: name === 'Other' ? howToAdd : undefined,
      })),
  },
};
