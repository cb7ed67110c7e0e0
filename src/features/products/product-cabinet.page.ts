/*
 * Lists a farm's product cabinet for whichever product family is injected, so one class serves
 * them all. Live lists of entries and products feed the sections, and the family supplies the
 * texts, the pages to open and the form for adding.
 */
import { computed, Directive, inject } from '@angular/core';

import { ListPageComponent } from '@/components/list-page/list-page.component';
import { RecordSectionsComponent } from '@/components/record-list/record-sections.component';
import { NavigationService } from '@/navigation/navigation.service';
import { Page } from '@/navigation/pages/page';
import { getProduct } from '@/records/land/catalogue';
import { type Product, type ProductCabinetEntry } from '@/records/products';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { live } from '@/server/farm-data/live';

import { cabinetSections, removalFrom } from './product-cabinet';
import { productFamily } from './product-family';

export const productCabinetParts = [ListPageComponent, RecordSectionsComponent];

/** The products that a farm uses, and that are offered first when something is recorded. */
@Directive()
export abstract class ProductCabinetPage extends Page {
  /**
   * Must stay the first field, as the removal and the live lists below read it while they are
   * initialised.
   */
  protected readonly family = inject(productFamily);
  private readonly removal = removalFrom(this.family);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationService = inject(NavigationService);

  /**
   * The cabinet comes before the products, and both readers below rely on that order.
   */
  private readonly lists = live([this.family.cabinet, this.family.products], (lists) => lists);
  protected readonly sections = computed(() => {
    const lists = this.lists();
    return lists && cabinetSections(this.family.list, this.removal, ...lists);
  });
  protected readonly opened = {
    shownOn: ({ product }: ProductCabinetEntry) => {
      // Rows exist only once the lists have loaded, so the lists are there when one is opened.
      const [, products] = this.lists()!;
      return this.family.page.of(getProduct<Product>(product.externalGUID, products)!);
    },
  };

  protected addProduct() {
    // Agrichemicals name no event here, so nothing is tracked for them.
    const [, counts] = this.family.list.add;
    if (counts) this.gaService.trackEvent(counts);
    void this.navigationService.push(...this.family.form.opens());
  }
}
