import { Component, inject } from '@angular/core';

import { feedProducts } from '@/features/products/feed-products';
import { ProductPickerComponent } from '@/features/products/product-picker.component';
import { ProductPickerPage } from '@/features/products/product-picker.page';
import { NavigationService } from '@/navigation/navigation.service';
import { type FeedProduct } from '@/records/products';

@Component({
  selector: 'page-feed-select-product',
  imports: [ProductPickerComponent],
  template: `<app-product-picker
    [of]="of"
    [chosen]="storedProductExternalGUID()"
    (picked)="answer($event)"
  />`,
})
export class FeedSelectProductPage extends ProductPickerPage<FeedProduct> {
  protected readonly of = feedProducts;
  private readonly navigationService = inject(NavigationService);

  protected override async oneOf(feeds: readonly FeedProduct[]) {
    if (feeds.length === 1) return feeds[0];
    const answer = await this.navigationService.openModal('FeedCountryOfOriginModalPage', {});
    return feeds.find(({ origin }) => origin === answer?.origin);
  }
}
