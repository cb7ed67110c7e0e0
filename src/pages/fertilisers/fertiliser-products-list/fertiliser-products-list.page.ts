/*
 * Binds the shared product cabinet page to fertiliser products. Behaviour and markup are both
 * shared, so only the selector and the provided family are set here.
 */
import { Component } from '@angular/core';

import { fertiliserProducts } from '@/features/products/fertiliser-products';
import { ProductCabinetPage, productCabinetParts } from '@/features/products/product-cabinet.page';
import { aboutFamily } from '@/features/products/product-family';

@Component({
  selector: 'page-fertiliser-products-list',
  imports: productCabinetParts,
  providers: [aboutFamily(fertiliserProducts)],
  templateUrl: '../../../features/products/product-cabinet.page.html',
})
export class FertiliserProductsListPage extends ProductCabinetPage {}
