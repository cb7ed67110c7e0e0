/*
 * Puts the shared product form to use for feed products; the provided `feedProducts` family is all
 * that sets this page apart, besides its selector.
 */
import { Component } from '@angular/core';

import { feedProducts } from '@/features/products/feed-products';
import { ProductFormPage, productFormParts } from '@/features/products/product-form.page';
import { aboutFamily } from '@/features/products/product-family';

@Component({
  selector: 'page-add-feed-product',
  imports: productFormParts,
  providers: [aboutFamily(feedProducts)],
  templateUrl: '../../../features/products/product-form.page.html',
})
export class AddFeedProductPage extends ProductFormPage {}
