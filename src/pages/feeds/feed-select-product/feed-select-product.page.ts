/*
 * Lets the user pick a feed product through the shared picker, and adds a question about the
 * country of origin when one choice stands for several products.
 */
import { Component, inject } from '@angular/core';

import { feedProducts } from '@/features/products/feed-products';
import { ProductPickerPage, productPickerParts } from '@/features/products/product-picker.page';
import { NavigationService } from '@/navigation/navigation.service';
import { type FeedProduct } from '@/records/products';
import { aboutFamily } from '@/features/products/product-family';

@Component({
  selector: 'page-feed-select-product',
  imports: productPickerParts,
  providers: [aboutFamily(feedProducts)],
  templateUrl: '../../../features/products/product-picker.page.html',
})
export class FeedSelectProductPage extends ProductPickerPage {
  private readonly navigationService = inject(NavigationService);

  /**
   * A single feed is returned without asking. Otherwise the first feed of the answered origin
   * wins: of origins A and B, the answer B gives the second.
   */
  protected override async oneOf(feeds: readonly FeedProduct[]) {
    if (feeds.length === 1) return feeds[0];
    const answer = await this.navigationService.openModal('FeedCountryOfOriginModalPage', {});
    return feeds.find(({ origin }) => origin === answer?.origin);
  }
}
