/*
 * Binds the shared product picker to fertiliser products. It keeps the inherited handling of a
 * choice, with no further question to the user.
 */
import { Component } from '@angular/core';

import { fertiliserProducts } from '@/features/products/fertiliser-products';
import { ProductPickerPage, productPickerParts } from '@/features/products/product-picker.page';
import { aboutFamily } from '@/features/products/product-family';

@Component({
  selector: 'page-fertiliser-select-product',
  imports: productPickerParts,
  providers: [aboutFamily(fertiliserProducts)],
  templateUrl: '../../../features/products/product-picker.page.html',
})
export class FertiliserSelectProductPage extends ProductPickerPage {}
