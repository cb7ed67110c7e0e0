import { getProductManufacturers } from '@/records/land/catalogue';
import { type AgrichemicalProduct } from '@/records/products';

import { type ProductFamily } from './product-family';

export const agrichemicalProducts: ProductFamily<AgrichemicalProduct> = {
  products: 'agrichemicalProducts',
  cabinet: 'agrichemicalProductCabinetEntries',
  picker: {
    title: 'SELECT CHEMICAL',
    screenName: 'AddAgrichemical_Chemical',
    answer: 'agrichemicalProduct:selected',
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
};
