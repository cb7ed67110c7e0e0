/*
 * Binds the shared product cabinet page to feed products. The class adds nothing of its own, so a
 * change to the base or its template shows here too.
 */
import { Component } from '@angular/core';

import { feedProducts } from '@/features/products/feed-products';
import { ProductCabinetPage, productCabinetParts } from '@/features/products/product-cabinet.page';
import { aboutFamily } from '@/features/products/product-family';

@Component({
  selector: 'page-feed-products-list',
  imports: productCabinetParts,
  providers: [aboutFamily(feedProducts)],
  templateUrl: '../../../features/products/product-cabinet.page.html',
})
export class FeedProductsListPage extends ProductCabinetPage {}
