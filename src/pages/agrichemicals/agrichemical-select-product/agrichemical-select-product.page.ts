/*
 * Sets up the shared product picker for agrichemicals: `ProductPickerPage` brings logic and parts,
 * and the provided family makes the choice one of agrichemical products.
 */
import { Component } from '@angular/core';

import { agrichemicalProducts } from '@/features/products/agrichemical-products';
import { ProductPickerPage, productPickerParts } from '@/features/products/product-picker.page';
import { aboutFamily } from '@/features/products/product-family';

@Component({
  selector: 'page-agrichemical-select-product',
  imports: productPickerParts,
  providers: [aboutFamily(agrichemicalProducts)],
  templateUrl: '../../../features/products/product-picker.page.html',
})
export class AgrichemicalSelectProductPage extends ProductPickerPage {}
