/*
 * Lists the products in a farm's cabinet, opens their details and starts the form for a new one.
 * The abstract page keeps two live lists, the cabinet and the family's products, and derives the
 * sections from both. A tapped entry is looked up in the second list to build its detail page. The
 * concrete pages supply the family and share one template file.
 */
import { Component, computed, Directive, inject } from '@angular/core';

import { ListPageComponent } from '@/components/list-page/list-page.component';
import { RecordSectionsComponent } from '@/components/record-list/record-sections.component';
import { agrichemicalProducts } from '@/features/products/agrichemical-products';
import { feedProducts } from '@/features/products/feed-products';
import { fertiliserProducts } from '@/features/products/fertiliser-products';
import { cabinetSections, removalFrom } from '@/features/products/product-cabinet';
import { aboutFamily, productFamily } from '@/features/products/product-family';
import { NavigationService } from '@/navigation/navigation.service';
import { Page } from '@/navigation/pages/page';
import { getProduct } from '@/records/land/catalogue';
import { type Product, type ProductCabinetEntry } from '@/records/products';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { live } from '@/server/farm-data/live';

const parts = [ListPageComponent, RecordSectionsComponent];

/** The products in the farm's cabinet. Forms offer them first. */
@Directive()
abstract class ProductCabinetPage extends Page {
  /**
   * Has to come first, because the removal and the live lists are built from it while the fields
   * are initialised.
   */
  protected readonly family = inject(productFamily);
  private readonly removal = removalFrom(this.family);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationService = inject(NavigationService);

  /**
   * The order matters: the cabinet is first and the products second, both for the spread into the
   * sections and for the lookup on opening.
   */
  private readonly lists = live([this.family.cabinet, this.family.products], (lists) => lists);
  protected readonly sections = computed(() => {
    const lists = this.lists();
    // Stays undefined until the lists have arrived, which keeps loading apart from an empty
    // cabinet.
    return lists && cabinetSections(this.family.list, this.removal, ...lists);
  });
  protected readonly opened = {
    detailPage: ({ product }: ProductCabinetEntry) => {
      // The lists are present here, since there are no sections to tap before they have loaded.
      const [, products] = this.lists()!;
      // Only the GUID of the entry is used. The page gets the product found under it, so that
      // product must be known to the lookup.
      return this.family.page.of(getProduct<Product>(product.externalGUID, products)!);
    },
  };

  protected addProduct() {
    // The second item of the add setting names the event to track, and a family may leave it out.
    const [, counts] = this.family.list.add;
    if (counts) this.gaService.trackEvent(counts);
    // Called without a product, this opens a blank form, whereas the detail page passes one in to
    // edit it. The result is spread because it holds the arguments for the push.
    void this.navigationService.push(...this.family.form.opens());
  }
}

@Component({
  selector: 'page-fertiliser-products-list',
  imports: parts,
  providers: [aboutFamily(fertiliserProducts)],
  templateUrl: './products-list.page.html',
})
export class FertiliserProductsListPage extends ProductCabinetPage {}

@Component({
  selector: 'page-feed-products-list',
  imports: parts,
  providers: [aboutFamily(feedProducts)],
  templateUrl: './products-list.page.html',
})
export class FeedProductsListPage extends ProductCabinetPage {}

@Component({
  selector: 'page-agrichemical-products-list',
  imports: parts,
  providers: [aboutFamily(agrichemicalProducts)],
  templateUrl: './products-list.page.html',
})
export class AgrichemicalProductsListPage extends ProductCabinetPage {}
