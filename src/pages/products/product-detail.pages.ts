/*
 * Shows the details of one product and offers editing when it is a custom one. The abstract page
 * follows the product in the family's list and turns it into a heading, an edit target and facts,
 * all worded by the injected family. It also listens for removals in that family and leaves when
 * its own product is gone. The fertiliser page adds nutrient information beneath the same details.
 */
import { Component, computed, Directive, inject, input } from '@angular/core';

import { followRecord } from '@/components/record-detail/follow-records';
import { RecordDetailComponent, type RecordDetail } from '@/components/record-detail/record-detail.component';
import { listen } from '@/core/events/listen';
import { NutrientInfoComponent } from '@/features/fertiliser/nutrient-info.component';
import { agrichemicalProducts } from '@/features/products/agrichemical-products';
import { feedProducts } from '@/features/products/feed-products';
import { fertiliserProducts } from '@/features/products/fertiliser-products';
import { aboutFamily, productFamily } from '@/features/products/product-family';
import { Page } from '@/navigation/pages/page';
import { isCustomProduct } from '@/records/land/catalogue';
import { type FertiliserProduct, type Product, type ProductCabinetEntry } from '@/records/products';

@Directive()
abstract class ProductDetailPage extends Page {
  readonly product = input.required<Product>();

  protected readonly family = inject(productFamily);
  /**
   * The product is read inside a function because a required input throws when read during
   * construction. The casts bridge the type of the list, which depends on the family.
   */
  protected readonly shown = followRecord(
    this,
    this.family.products,
    () => this.product() as never,
    (product: Product): RecordDetail<Product> => {
      const { form, page } = this.family;
      // Only a custom product gets an edit target. For others it is undefined, while the heading
      // and facts are built the same way.
      return {
        standing: {
          heading: product.name,
          editedOn: isCustomProduct(product) ? form.opens(product) : undefined,
          editCounts: page.editCounts,
        },
        facts: page.facts(product),
      };
    },
  );

  constructor() {
    super();
    // The product may have been removed on a form above this page.
    listen(this.family.removal.news, ({ product }: ProductCabinetEntry) => {
      // Compares the GUIDs, as the news carries an object of its own that need not be the one in
      // the input. The removal of another product leaves this page open.
      if (product.externalGUID === this.product().externalGUID) void this.leave();
    });
  }
}

/**
 * Shared by the feed and agrichemical pages. The fertiliser page spells out its own because it
 * places content inside the element.
 */
const template =
  '<app-record-detail [title]="family.page.title" [shown]="shown()" [allowDiaryLink]="false" />';

@Component({
  selector: 'page-fertiliser-product-detail',
  imports: [NutrientInfoComponent, RecordDetailComponent],
  providers: [aboutFamily(fertiliserProducts)],
  template: `
    <app-record-detail [title]="family.page.title" [shown]="shown()" [allowDiaryLink]="false">
      <app-nutrient-info [product]="fertiliser()" />
    </app-record-detail>
  `,
})
export class FertiliserProductDetailPage extends ProductDetailPage {
  /**
   * Takes the first followed record instead of the input, so the nutrients and the facts describe
   * the same version of the product. The cast holds because this component provides the fertiliser
   * family.
   */
  protected readonly fertiliser = computed(() => this.shown().records[0] as FertiliserProduct);
}

@Component({
  selector: 'page-feed-product-detail',
  imports: [RecordDetailComponent],
  providers: [aboutFamily(feedProducts)],
  template,
})
export class FeedProductDetailPage extends ProductDetailPage {}

@Component({
  selector: 'page-agrichemical-product-detail',
  imports: [RecordDetailComponent],
  providers: [aboutFamily(agrichemicalProducts)],
  template,
})
export class AgrichemicalProductDetailPage extends ProductDetailPage {}
