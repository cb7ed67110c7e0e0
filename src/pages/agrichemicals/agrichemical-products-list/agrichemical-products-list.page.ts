/*
 * Sets up the shared product cabinet for agrichemicals: the class body is empty, since
 * `ProductCabinetPage` does the work for the family that is provided here.
 */
import { Component } from '@angular/core';

import { agrichemicalProducts } from '@/features/products/agrichemical-products';
import { ProductCabinetPage, productCabinetParts } from '@/features/products/product-cabinet.page';
import { aboutFamily } from '@/features/products/product-family';

@Component({
  selector: 'page-agrichemical-products-list',
  imports: productCabinetParts,
  providers: [aboutFamily(agrichemicalProducts)],
  templateUrl: '../../../features/products/product-cabinet.page.html',
})
export class AgrichemicalProductsListPage extends ProductCabinetPage {}
