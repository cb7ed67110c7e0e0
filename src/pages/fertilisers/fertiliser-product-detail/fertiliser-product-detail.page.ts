/*
 * Shows a fertiliser product with its facts and its nutrients. Unlike a plain product page it has
 * a template of its own, to add the nutrient block below the inherited facts.
 */
import { Component, computed } from '@angular/core';

import { NutrientInfoComponent } from '@/features/fertiliser/nutrient-info.component';
import { fertiliserProducts } from '@/features/products/fertiliser-products';
import { ProductDetailPage, productDetailParts } from '@/features/products/product-detail.page';
import { aboutFamily } from '@/features/products/product-family';
import { type FertiliserProduct } from '@/records/products';

@Component({
  selector: 'page-fertiliser-product-detail',
  imports: [NutrientInfoComponent, productDetailParts],
  providers: [aboutFamily(fertiliserProducts)],
  template: `
    <app-record-detail
      [title]="family.page.title"
      [records]="[shown()]"
      [standing]="standing()"
      [allowDiaryLink]="false"
    >
      <app-facts [lines]="family.page.facts(shown())" />
      <app-nutrient-info [product]="fertiliser()" />
    </app-record-detail>
  `,
})
export class FertiliserProductDetailPage extends ProductDetailPage {
  /**
   * The base class knows only products in general. The cast holds because the provider above
   * limits the page to the fertiliser family.
   */
  protected readonly fertiliser = computed(() => this.shown() as FertiliserProduct);
}
