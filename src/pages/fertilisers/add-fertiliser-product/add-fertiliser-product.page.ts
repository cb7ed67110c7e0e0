/*
 * Binds the shared product form to fertiliser products. The provider tells the inherited page
 * which family it adds to, and the template path is relative to this folder.
 */
import { Component } from '@angular/core';

import { fertiliserProducts } from '@/features/products/fertiliser-products';
import { ProductFormPage, productFormParts } from '@/features/products/product-form.page';
import { aboutFamily } from '@/features/products/product-family';

@Component({
  selector: 'page-add-fertiliser-product',
  imports: productFormParts,
  providers: [aboutFamily(fertiliserProducts)],
  templateUrl: '../../../features/products/product-form.page.html',
})
export class AddFertiliserProductPage extends ProductFormPage {}
