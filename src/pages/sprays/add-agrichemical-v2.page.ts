/*
 * The form for adding or editing a spray record. A `RecordDraft` holds the answers, and nearly
 * everything shown is computed from it or from the farm lists that it names. The template reads
 * these signals, and changes go back through the draft, as the wind does after its own page was
 * asked. Saving hands the draft the products to be saved along with the record. The draft is built
 * first, because the fields after it use it as soon as they are set.
 */
import { Component, computed, input, linkedSignal } from '@angular/core';

import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { InputTextComponent } from '@/components/input-text/input-text.component';
import { NotesComponent } from '@/components/notes/notes.component';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { RecordDraft } from '@/components/record-form/record-draft';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { productsToSave } from '@/features/land/products-to-save';
import { PaddocksComponent } from '@/features/paddocks/paddocks.component';
import { agrichemicalProducts, chemicalCards } from '@/features/products/agrichemical-products';
import { ProductCardsComponent } from '@/features/products/product-cards.component';
import {
  applicationMethods,
  hasPlace,
  isSprayComplete,
  locationTypes,
  sprayCounts,
  sprayForm,
  withChemicals,
} from '@/features/sprays/spray-form';
import { WeedComponent } from '@/features/sprays/weed.component';
import { getWindDetailsDisplayString } from '@/features/sprays/wind';
import { type AgrichemicalApplicationV2 } from '@/records/agrichemical-application';
import { paddockSummaries, summarisedLists } from '@/features/land/paddock-summaries';
import { isMeasured } from '@/records/land/product-lines';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-add-agrichemical-v2',
  imports: [
    DateAmPmDisplayComponent,
    FormStepDirective,
    InputNumericComponent,
    InputTextComponent,
    NotesComponent,
    OptionListComponent,
    PaddocksComponent,
    PickerFieldComponent,
    ProductCardsComponent,
    RecordFormComponent,
    WeedComponent,
  ],
  templateUrl: './add-agrichemical-v2.page.html',
  styles: `
    .pair {
      display: flex;
      flex-wrap: wrap;
      gap: var(--gap-3);
    }
    .pair > * {
      flex: 1 0 8rem;
    }
  `,
})
export class AddAgrichemicalV2Page extends RecordFormPage {
  /** The record to edit. */
  readonly application = input<AgrichemicalApplicationV2>();
  /**
   * A record whose values a new one begins with, as opposed to `application`, which is edited
   * itself.
   */
  readonly startsFrom = input<AgrichemicalApplicationV2>();

  /**
   * Gets the inputs as signals, not their values: Angular sets inputs only after the class fields
   * have been created.
   */
  protected readonly draft = new RecordDraft(this, sprayForm, this.application, this.startsFrom);
  protected readonly answers = this.draft.answers;
  protected readonly fields = this.draft.fields;
  /**
   * Depends on whether the record is new, so adding and editing can be counted apart.
   */
  protected readonly counts = computed(() => sprayCounts(this.draft.isNew()));
  /**
   * The draft decides which farm lists are followed. `paddockSummaries` has to fit the lists named
   * in `summarisedLists`.
   */
  protected readonly summaries = live(this.draft.lists(summarisedLists), paddockSummaries);
  protected readonly products = live(this.draft.lists(['agrichemicalProducts']), ([products]) => products);
  /**
   * Computed from the answers, so the text changes as soon as `selectWind` has stored a new wind.
   */
  protected readonly wind = computed(() => getWindDetailsDisplayString(this.answers()));
  /** Shows the other fields after the first chemical was entered, and keeps them if it is removed. */
  protected readonly hasChemical = linkedSignal<boolean, boolean>({
    // True once any product line counts as measured. Without products it is false, not undefined.
    source: () => !!this.answers().products?.some(isMeasured),
    // Once true, it stays true while the page lives. No product gives false; the first measured
    // one gives true; when that is removed, `has` is false but `before.value` is true, so the
    // fields remain. On the first run there is no `before`, and `has` alone decides. A plain
    // `computed` couldn't do this, as it doesn't know its previous value.
    computation: (has, before) => has || !!before?.value,
  });

  /**
   * These fields only make imported lists and functions available to the template.
   */
  protected readonly applicationMethods = applicationMethods;
  protected readonly chemicalCards = chemicalCards;
  protected readonly hasPlace = hasPlace;
  protected readonly isSprayComplete = isSprayComplete;
  protected readonly locationTypes = locationTypes;
  protected readonly withChemicals = withChemicals;

  /**
   * The wind page starts from the present answers. Without a result the draft is left as it was.
   * Speed and direction are stored in one step, under the names that the record uses.
   */
  protected async selectWind() {
    const { windSpeed, windDirection } = this.answers();
    const wind = await this.navigationService.ask('WindPage', { windSpeed, windDirection });
    if (wind) this.draft.answer({ windSpeed: wind.speed, windDirection: wind.direction });
  }

  /**
   * Returns the draft's result, so the caller can wait for the save.
   */
  protected save() {
    return this.draft.save(productsToSave(this.draft, agrichemicalProducts));
  }
}
