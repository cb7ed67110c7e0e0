/*
 * Sets up the shared product detail page for agrichemicals: the behaviour is inherited from
 * `ProductDetailPage`, and the provided family tells it which kind of product it deals with.
 */
import { Component } from '@angular/core';

import { agrichemicalProducts } from '@/features/products/agrichemical-products';
import { ProductDetailPage, productDetailParts } from '@/features/products/product-detail.page';
import { aboutFamily } from '@/features/products/product-family';

@Component({
  selector: 'page-agrichemical-product-detail',
  imports: productDetailParts,
  providers: [aboutFamily(agrichemicalProducts)],
  templateUrl: '../../../features/products/product-detail.page.html',
})
export class AgrichemicalProductDetailPage extends ProductDetailPage {}
