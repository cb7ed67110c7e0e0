/*
 * Lets the user add, edit or remove a farm's own product, for three families of products. The
 * abstract page holds the logic and takes everything specific from the injected family: the form,
 * the cabinet and the removal. A draft built from that form holds the answers, which drive the
 * offered choices and the completeness check. The concrete pages differ only in their selector and
 * in the family they provide.
 */
import { Component, computed, Directive, inject, input } from '@angular/core';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { InputTextComponent } from '@/components/input-text/input-text.component';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { RecordDraft } from '@/components/record-form/record-draft';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { agrichemicalProducts } from '@/features/products/agrichemical-products';
import { feedProducts } from '@/features/products/feed-products';
import { fertiliserProducts } from '@/features/products/fertiliser-products';
import { entryOf, removalFrom } from '@/features/products/product-cabinet';
import { aboutFamily, productFamily } from '@/features/products/product-family';
import { choicesFor, isProductComplete, productForm } from '@/features/products/product-form';
import { ActionRunner } from '@/actions/action-runner';
import { type Product } from '@/records/products';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

/**
 * Shared because the three pages render the same template file.
 */
const parts = [
  FormStepDirective,
  InputNumericComponent,
  InputTextComponent,
  OptionListComponent,
  RecordFormComponent,
];

/** The form for a farm's own product. A new one is added to the cabinet at once. */
@Directive()
abstract class ProductFormPage extends RecordFormPage {
  /** The product to edit. */
  readonly product = input<Product>();

  /**
   * Must stay above the draft, since fields are initialised in order and the draft is built from
   * the family's form. The value comes from the providers of the concrete component.
   */
  protected readonly family = inject(productFamily);
  /**
   * Receives the product signal itself and not its value, because an input has no bound value yet
   * while the class is being constructed.
   */
  protected readonly draft = new RecordDraft(this, productForm(this.family), this.product);
  protected readonly answers = this.draft.answers;
  protected readonly fields = this.draft.fields;
  protected readonly choices = computed(() => choicesFor(this.family.form, this.answers()));
  protected readonly isComplete = computed(() => isProductComplete(this.family.form, this.answers()));

  private readonly actionRunner = inject(ActionRunner);
  private readonly gaService = inject(FirebaseAnalyticsService);

  protected save() {
    // Read before the save starts, so both callbacks below judge by the same state, whatever the
    // draft reports once it is stored.
    const isNew = this.draft.isNew();
    return this.draft.save({
      // A new product brings one entry for the family's cabinet. An edited one brings an empty
      // object, so it is not entered a second time.
      saveFirst: (product) => (isNew ? { [this.family.cabinet]: [entryOf(product)] } : {}),
      afterwards: async () => {
        // The pair holds the event for an added product first and for a changed one second. A
        // family without the pair leaves both undefined, and nothing is tracked.
        const [added, changed] = this.family.form.savedCounts ?? [];
        const event = isNew ? added : changed;
        if (event) this.gaService.trackEvent(event);
      },
    });
  }

  protected async remove() {
    // Needs a product in the input, so this applies to editing and not to a blank form.
    const removed = await this.actionRunner.run(removalFrom(this.family), [entryOf(this.product()!)]);
    // A falsy result keeps the form open with its answers.
    if (removed) await this.leave();
  }
}

@Component({
  selector: 'page-add-fertiliser-product',
  imports: parts,
  providers: [aboutFamily(fertiliserProducts)],
  templateUrl: './add-product.page.html',
})
export class AddFertiliserProductPage extends ProductFormPage {}

@Component({
  selector: 'page-add-feed-product',
  imports: parts,
  providers: [aboutFamily(feedProducts)],
  templateUrl: './add-product.page.html',
})
export class AddFeedProductPage extends ProductFormPage {}

@Component({
  selector: 'page-add-agrichemical-product',
  imports: parts,
  providers: [aboutFamily(agrichemicalProducts)],
  templateUrl: './add-product.page.html',
})
export class AddAgrichemicalProductPage extends ProductFormPage {}
