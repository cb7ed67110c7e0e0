import { Component, computed, Directive, inject, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { followRecords } from '@/components/record-detail/follow-records';
import {
  RecordDetailComponent,
  type RecordStanding,
} from '@/components/record-detail/record-detail.component';
import { listen } from '@/core/events/listen';
import { NutrientInfoComponent } from '@/features/fertiliser/nutrient-info.component';
import { agrichemicalProducts } from '@/features/products/agrichemical-products';
import { feedProducts } from '@/features/products/feed-products';
import { fertiliserProducts } from '@/features/products/fertiliser-products';
import { aboutFamily, productFamily } from '@/features/products/product-family';
import { Page } from '@/navigation/pages/page';
import { isCustomProduct } from '@/records/land/catalogue';
import { type FertiliserProduct, type Product, type ProductCabinetEntry } from '@/records/products';

const parts = [FactsComponent, RecordDetailComponent];

@Directive()
abstract class ProductDetailPage extends Page {
  readonly product = input.required<Product>();

  protected readonly family = inject(productFamily);
  private readonly followed = followRecords(this, this.family.products, () => [this.product()] as never);
  protected readonly shown = computed(() => this.followed().records[0]);
  protected readonly standing = computed((): RecordStanding<Product> => {
    const product = this.shown();
    const { form, page } = this.family;
    return {
      heading: product.name,
      editedOn: isCustomProduct(product) ? form.opens(product) : undefined,
      editCounts: page.editCounts,
    };
  });

  constructor() {
    super();
    // It may lie beneath the form, where the product was taken out of the cabinet.
    listen(this.family.removal.news, ({ product }: ProductCabinetEntry) => {
      if (product.externalGUID === this.product().externalGUID) void this.leave();
    });
  }
}

@Component({
  selector: 'page-fertiliser-product-detail',
  imports: [NutrientInfoComponent, parts],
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
  protected readonly fertiliser = computed(() => this.shown() as FertiliserProduct);
}

@Component({
  selector: 'page-feed-product-detail',
  imports: parts,
  providers: [aboutFamily(feedProducts)],
  templateUrl: './product-detail.page.html',
})
export class FeedProductDetailPage extends ProductDetailPage {}

@Component({
  selector: 'page-agrichemical-product-detail',
  imports: parts,
  providers: [aboutFamily(agrichemicalProducts)],
  templateUrl: './product-detail.page.html',
})
export class AgrichemicalProductDetailPage extends ProductDetailPage {}
