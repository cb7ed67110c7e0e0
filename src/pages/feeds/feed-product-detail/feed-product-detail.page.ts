/*
 * Binds the shared product detail page to feed products: behaviour comes from the base class,
 * markup from the shared template, and the family from the provider.
 */
import { Component } from '@angular/core';

import { feedProducts } from '@/features/products/feed-products';
import { ProductDetailPage, productDetailParts } from '@/features/products/product-detail.page';
import { aboutFamily } from '@/features/products/product-family';

@Component({
  selector: 'page-feed-product-detail',
  imports: productDetailParts,
  providers: [aboutFamily(feedProducts)],
  templateUrl: '../../../features/products/product-detail.page.html',
})
export class FeedProductDetailPage extends ProductDetailPage {}
