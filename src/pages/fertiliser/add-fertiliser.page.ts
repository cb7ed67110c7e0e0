/*
 * Adds or edits a fertiliser or effluent application. A draft holds the answers, and the other
 * signals derive from them and from the farm's lists: the chosen product decides which fields
 * there are and how the amount is asked. Handlers never change an answer in place but pass the
 * draft a new set made by the form functions. Saving hands over the draft with any products that
 * have to be stored along with it.
 */
import { Component, computed, input } from '@angular/core';

import { AmountComponent } from '@/components/amount/amount.component';
import { DateDisplayComponent } from '@/components/date-display/date-display.component';
import { NotesComponent } from '@/components/notes/notes.component';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { RecordDraft } from '@/components/record-form/record-draft';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { productsToSave } from '@/features/land/products-to-save';
import {
  amountFieldOf,
  applicationCounts,
  applicationForm,
  applicationMethods,
  isSpreadComplete,
  recordingMethods,
  withAmount,
  withFertiliser,
  withRecordingMethod,
} from '@/features/fertiliser/application-form';
import { NutrientInfoComponent } from '@/features/fertiliser/nutrient-info.component';
import { PaddocksComponent } from '@/features/paddocks/paddocks.component';
import { fertiliserProducts } from '@/features/products/fertiliser-products';
import { type FertiliserApplication } from '@/records/fertiliser-application';
import { getProduct } from '@/records/land/catalogue';
import { paddockSummaries, summarisedLists } from '@/features/land/paddock-summaries';
import { isEffluent } from '@/features/land/spread';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-add-fertiliser',
  imports: [
    AmountComponent,
    DateDisplayComponent,
    FormStepDirective,
    NotesComponent,
    NutrientInfoComponent,
    OptionListComponent,
    PaddocksComponent,
    PickerFieldComponent,
    RecordFormComponent,
  ],
  templateUrl: './add-fertiliser.page.html',
})
export class AddFertiliserPage extends RecordFormPage {
  /** The record to edit. */
  readonly application = input<FertiliserApplication>();
  /**
   * An application to take the first answers from, as opposed to the one being edited.
   */
  readonly startsFrom = input<FertiliserApplication>();
  readonly popExtraLevelOnSave = input(false);

  /**
   * Must stay below the inputs it is given, as class fields are initialised in order, and above
   * the fields that read from it.
   */
  protected readonly draft = new RecordDraft(this, applicationForm, this.application, this.startsFrom);
  protected readonly answers = this.draft.answers;
  protected readonly fields = this.draft.fields;
  /**
   * Depends on whether the draft has a source record.
   */
  protected readonly counts = computed(() => applicationCounts(!this.draft.source()));

  protected readonly summaries = live(this.draft.lists(summarisedLists), paddockSummaries);
  /**
   * Empty until the summaries are loaded.
   */
  protected readonly paddocks = computed(() => this.summaries()?.map(({ paddock }) => paddock) ?? []);
  /**
   * Paddocks that are listed but not active do not count, so a list of three inactive ones gives
   * false.
   */
  protected readonly hasPaddocks = computed(() => !!this.answers().paddocks?.some(({ active }) => active));

  /**
   * The order of the names matters: index 0 is read below as the products and index 1 as the
   * earlier applications.
   */
  private readonly known = live(this.draft.lists(['fertiliserProducts', 'fertiliserApplications']));
  /**
   * The answer is looked up again by its GUID among the farm's products, so the page works with
   * the catalogue's version of it.
   */
  protected readonly product = computed(() =>
    getProduct(this.answers().product?.externalGUID, this.known()?.[0] ?? []),
  );
  /** `undefined` for effluent, for which the form has fewer fields. */
  protected readonly fertiliser = computed(() => (isEffluent(this.product()) ? undefined : this.product()));
  protected readonly amountField = computed(() => amountFieldOf(this.answers(), this.product()));
  /**
   * Gives the paddocks as a list even before any is chosen, so that users of it need no check for
   * undefined.
   */
  protected readonly spread = computed(() => ({
    ...this.answers(),
    paddocks: this.answers().paddocks ?? [],
  }));

  protected readonly applicationMethods = applicationMethods;
  protected readonly isSpreadComplete = isSpreadComplete;
  protected readonly recordingMethods = recordingMethods;
  protected readonly withAmount = withAmount;

  /**
   * Leaving the picker without a choice keeps the answers as they are. A chosen product is applied
   * together with the earlier applications, or none if they are not loaded.
   */
  protected async selectProduct() {
    const product = await this.navigationService.ask('FertiliserSelectProductPage', {
      storedProductExternalGUID: this.answers().product?.externalGUID,
    });
    if (product) this.draft.answer(withFertiliser(this.answers(), product, this.known()?.[1] ?? []));
  }

  /**
   * Needs a chosen product, which the assertion takes for granted, so the template may offer the
   * methods only after one is picked.
   */
  protected selectMethod(method: string) {
    const [product, earlier] = [this.product()!, this.known()?.[1] ?? []];
    this.draft.answer(withRecordingMethod(this.answers(), method, product, earlier));
  }

  /**
   * With popExtraLevelOnSave two pages are replaced instead of one, for when the form was opened
   * from a page that should go as well.
   */
  protected async save() {
    await this.draft.save({
      ...productsToSave(this.draft, fertiliserProducts),
      replacesPages: this.popExtraLevelOnSave() ? 2 : 1,
    });
  }
}
