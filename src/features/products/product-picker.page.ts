import { Directive, inject, input } from '@angular/core';

import { EventService } from '@/core/events/event.service';
import { type PayloadOf, type Topic } from '@/core/events/topics';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';
import { type Product } from '@/records/products';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { type ProductFamily } from './product-family';

/** A page around `<app-product-picker>`. The answer travels as an event; nothing is saved before the form is. */
@Directive()
export abstract class ProductPickerPage<P extends Product> extends HiddenTabsBasePage {
  readonly storedProductExternalGUID = input<string | null>();
  /** Tells the lines of a form apart, and comes back with the answer. */
  readonly correlationId = input<string>();
  protected abstract readonly of: ProductFamily<P>;

  private readonly eventService = inject(EventService);
  private readonly gaService = inject(FirebaseAnalyticsService);

  protected override pageDidEnter() {
    const { screenName } = this.of.picker;
    if (screenName) this.gaService.trackView(screenName);
  }

  protected async answer(products: readonly P[]) {
    const product = await this.oneOf(products);
    if (!product) return;
    const picked = [{ product, correlationId: this.correlationId() }] as unknown;
    this.eventService.publish('ProductPickerPage', this.of.picker.answer, picked as PayloadOf<Topic>);
    await this.leave();
  }

  /** Asks, where several share an entry. */
  protected async oneOf(products: readonly P[]): Promise<P | undefined> {
    return products[0];
  }
}
