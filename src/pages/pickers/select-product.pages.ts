/*
 * Three product pickers on one shared base. Each page provides a product family, from which the
 * base takes the lists to load, the way to search them and the words for an empty result. The
 * loaded lists become a search function, and the search text runs through it to give the groups. A
 * pick can stand for several products, so `oneOf` settles on one before the page closes with it.
 */
import { Component, computed, Directive, inject, input, signal } from '@angular/core';

import { PickerPageComponent } from '@/components/picker-page/picker-page.component';
import { SearchBoxComponent } from '@/components/search-box/search-box.component';
import { agrichemicalProducts } from '@/features/products/agrichemical-products';
import { feedProducts } from '@/features/products/feed-products';
import { fertiliserProducts } from '@/features/products/fertiliser-products';
import { aboutFamily, productFamily } from '@/features/products/product-family';
import { type LoadedProducts, productSearch } from '@/features/products/product-picker';
import { type AskedPageName, type AskedPages } from '@/navigation/asked-pages';
import { NavigationService } from '@/navigation/navigation.service';
import { AskedPage } from '@/navigation/pages/asked-page';
import { type FeedProduct, type Product } from '@/records/products';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { FarmService } from '@/server/farm-data/farm.service';

/**
 * Keeps just the asked pages whose names end in "SelectProductPage", so the base can't be used for
 * another page.
 */
type ProductPickerName = Extract<AskedPageName, `${string}SelectProductPage`>;

const parts = [PickerPageComponent, SearchBoxComponent];

/**
 * The bare decorator lets Angular handle the inputs and injections of an abstract class that has
 * no template.
 */
@Directive()
abstract class ProductPickerPage<N extends ProductPickerName> extends AskedPage<N> {
  /** The form's current product. */
  readonly storedProductExternalGUID = input<string | null>();

  /**
   * Comes from the `providers` of the concrete page, which is how one base serves different
   * products.
   */
  protected readonly family = inject(productFamily);
  protected readonly searched = signal('');
  private readonly farmService = inject(FarmService);
  private readonly gaService = inject(FirebaseAnalyticsService);

  private readonly lists = signal<LoadedProducts<Product> | undefined>(undefined);
  /**
   * Kept apart from `groups`, so that typing only runs the search and doesn't build it again from
   * the lists.
   */
  private readonly search = computed(() => {
    const lists = this.lists();
    return lists && productSearch(this.family.picker, lists, this.storedProductExternalGUID());
  });
  protected readonly groups = computed(() => this.search()?.(this.searched()) ?? []);
  /**
   * Needs loaded lists and a search text, so an empty list alone brings no message.
   */
  protected readonly notFound = computed(() =>
    this.search() && this.searched() && !this.groups().length ? this.family.picker.notFound : undefined,
  );

  /** Loaded once, so that rows don't move under the finger. */
  protected override async pageDidLoad() {
    const ofFarm = await this.loadFarmId();
    const [products, cabinet] = await Promise.all([
      this.farmService.load(this.family.products, { ofFarm }),
      this.farmService.load(this.family.cabinet, { ofFarm }),
    ]);
    // The cast stops the compiler from checking the lists, so a family has to name the right ones
    // itself.
    this.lists.set({ products, cabinet } as unknown as LoadedProducts<Product>);
  }

  protected override pageDidEnter() {
    const { screenName } = this.family.picker;
    // Families without a screen name aren't tracked.
    if (screenName) this.gaService.trackView(screenName);
  }

  /**
   * Without a product the page stays open for another pick.
   */
  protected async pick(products: readonly Product[]) {
    const product = await this.oneOf(products);
    if (product) this.close(product as AskedPages[N]['result']);
  }

  /** Asks for one of them, if an entry stands for several products. */
  protected async oneOf(products: readonly Product[]): Promise<Product | undefined> {
    // Undefined for an empty list, which `pick` accepts.
    return products[0];
  }
}

@Component({
  selector: 'page-fertiliser-select-product',
  imports: parts,
  providers: [aboutFamily(fertiliserProducts)],
  templateUrl: './select-product.page.html',
})
export class FertiliserSelectProductPage extends ProductPickerPage<'FertiliserSelectProductPage'> {}

@Component({
  selector: 'page-feed-select-product',
  imports: parts,
  providers: [aboutFamily(feedProducts)],
  templateUrl: './select-product.page.html',
})
export class FeedSelectProductPage extends ProductPickerPage<'FeedSelectProductPage'> {
  private readonly navigationService = inject(NavigationService);

  protected override async oneOf(feeds: readonly FeedProduct[]) {
    // A single feed needs no question about its origin.
    if (feeds.length === 1) return feeds[0];
    const answer = await this.navigationService.openModal('FeedCountryOfOriginModalPage', {});
    // For the origin "Non-NZ Origin" this finds the feed with that same text. If none has the
    // answered origin, the result is undefined and the picker stays open.
    return feeds.find(({ origin }) => origin === answer?.origin);
  }
}

@Component({
  selector: 'page-agrichemical-select-product',
  imports: parts,
  providers: [aboutFamily(agrichemicalProducts)],
  templateUrl: './select-product.page.html',
})
export class AgrichemicalSelectProductPage extends ProductPickerPage<'AgrichemicalSelectProductPage'> {}
