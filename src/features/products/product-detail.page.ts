import { computed, Directive, inject, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { followRecords } from '@/components/record-detail/follow-records';
import {
  RecordDetailComponent,
  type RecordStanding,
} from '@/components/record-detail/record-detail.component';
import { listen } from '@/core/events/listen';
import { Page } from '@/navigation/pages/page';
import { isCustomProduct } from '@/records/land/catalogue';
import { type Product, type ProductCabinetEntry } from '@/records/products';

import { productFamily } from './product-family';

export const productDetailParts = [FactsComponent, RecordDetailComponent];

@Directive()
export abstract class ProductDetailPage extends Page {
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
    listen('ProductDetailPage', this.family.removal.news, ({ product }: ProductCabinetEntry) => {
      if (product.externalGUID === this.product().externalGUID) void this.leave();
    });
  }
}
