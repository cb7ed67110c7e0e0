/*
 * Sets up the shared product form for agrichemicals: form, parts and template come from
 * `ProductFormPage`, and the family provided here is the page's own contribution.
 */
import { Component } from '@angular/core';

import { agrichemicalProducts } from '@/features/products/agrichemical-products';
import { ProductFormPage, productFormParts } from '@/features/products/product-form.page';
import { aboutFamily } from '@/features/products/product-family';

@Component({
  selector: 'page-add-agrichemical-product',
  imports: productFormParts,
  providers: [aboutFamily(agrichemicalProducts)],
  templateUrl: '../../../features/products/product-form.page.html',
})
export class AddAgrichemicalProductPage extends ProductFormPage {}
