/*
 * Lets the user search for a product and publishes the choice as an event for the form that asked.
 * Both lists are loaded once and kept in a signal, from which a search function and then the
 * groups on screen are derived. A tap hands over the products behind an entry, which are narrowed
 * to one before the event goes out and the page leaves. Feeds override that step to ask for the
 * country of origin.
 */
import { Component, computed, Directive, inject, input, signal } from '@angular/core';

import { PickerPageComponent } from '@/components/picker-page/picker-page.component';
import { SearchBoxComponent } from '@/components/search-box/search-box.component';
import { EventService } from '@/core/events/event.service';
import { agrichemicalProducts } from '@/features/products/agrichemical-products';
import { feedProducts } from '@/features/products/feed-products';
import { fertiliserProducts } from '@/features/products/fertiliser-products';
import { aboutFamily, productFamily } from '@/features/products/product-family';
import { type LoadedProducts, productSearch } from '@/features/products/product-picker';
import { NavigationService } from '@/navigation/navigation.service';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';
import { type FeedProduct, type Product } from '@/records/products';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { FarmService } from '@/server/farm-data/farm.service';
import { loaderOf } from '@/server/farm-data/record-lists';

const parts = [PickerPageComponent, SearchBoxComponent];

/** The answer travels as an event; nothing is saved before the form is. */
@Directive()
abstract class ProductPickerPage extends HiddenTabsBasePage {
  /** What the form has by now. */
  readonly storedProductExternalGUID = input<string | null>();
  /** Tells the lines of a form apart, and comes back with the answer. */
  readonly correlationId = input<string>();

  protected readonly family = inject(productFamily);
  protected readonly searched = signal('');
  private readonly eventService = inject(EventService);
  private readonly farmService = inject(FarmService);
  private readonly gaService = inject(FirebaseAnalyticsService);

  private readonly lists = signal<LoadedProducts<Product> | undefined>(undefined);
  /**
   * Prepares the search from the lists and the stored product, and yields a function that takes
   * the typed text. The text is not read here, so typing does not repeat the preparation.
   */
  private readonly search = computed(() => {
    const lists = this.lists();
    return lists && productSearch(this.family.picker, lists, this.storedProductExternalGUID());
  });
  /**
   * Empty while the lists are loading, as there is no search function to call yet.
   */
  protected readonly groups = computed(() => this.search()?.(this.searched()) ?? []);
  /**
   * Three things must hold: the lists are loaded, something has been typed and no group matched.
   * An unmatched 'xyz' shows the message, but an empty box with no groups does not.
   */
  protected readonly notFound = computed(() =>
    this.search() && this.searched() && !this.groups().length ? this.family.picker.notFound : undefined,
  );

  /** Loaded once: a list that moved under the finger would give the wrong product. */
  protected override async pageDidLoad() {
    // Both loads run side by side, and the names of the service's methods come from the family. If
    // either fails, the lists stay unset and no groups appear.
    const [products, cabinet] = await Promise.all([
      this.farmService[loaderOf(this.family.products)](),
      this.farmService[loaderOf(this.family.cabinet)](),
    ]);
    // Set in one go, so the search never works with products but no cabinet.
    this.lists.set({ products, cabinet } as unknown as LoadedProducts<Product>);
  }

  protected override pageDidEnter() {
    const { screenName } = this.family.picker;
    if (screenName) this.gaService.trackView(screenName);
  }

  protected async answer(products: readonly Product[]) {
    const product = await this.oneOf(products);
    // Without a product, nothing is published and the page stays open for another choice.
    if (!product) return;
    // The id goes back unchanged, which lets a form with several lines put the product on the
    // right one.
    const picked = { product, correlationId: this.correlationId() } as never;
    this.eventService.publish(this.family.picker.answer, picked);
    await this.leave();
  }

  /** Asks, where several share an entry. */
  protected async oneOf(products: readonly Product[]): Promise<Product | undefined> {
    // Takes the first product by default. An empty array gives undefined, which ends the answer
    // early.
    return products[0];
  }
}

@Component({
  selector: 'page-fertiliser-select-product',
  imports: parts,
  providers: [aboutFamily(fertiliserProducts)],
  templateUrl: './select-product.page.html',
})
export class FertiliserSelectProductPage extends ProductPickerPage {}

@Component({
  selector: 'page-feed-select-product',
  imports: parts,
  providers: [aboutFamily(feedProducts)],
  templateUrl: './select-product.page.html',
})
export class FeedSelectProductPage extends ProductPickerPage {
  private readonly navigationService = inject(NavigationService);

  protected override async oneOf(feeds: readonly FeedProduct[]) {
    // A single feed needs no question, so the dialog opens only when the entry does not stand for
    // exactly one.
    if (feeds.length === 1) return feeds[0];
    const answer = await this.navigationService.openModal('FeedCountryOfOriginModalPage', {});
    // With two feeds of different origins, the chosen origin decides which is returned. If none
    // matches, the result is undefined and the picker stays open.
    return feeds.find(({ origin }) => origin === answer?.origin);
  }
}

@Component({
  selector: 'page-agrichemical-select-product',
  imports: parts,
  providers: [aboutFamily(agrichemicalProducts)],
  templateUrl: './select-product.page.html',
})
export class AgrichemicalSelectProductPage extends ProductPickerPage {}
