import { Component, inject, input, output, viewChild } from '@angular/core';
import { type FormGroup } from '@angular/forms';

import { FormField } from '@/components/form-field/form-field';
import { OpenChoice } from '@/components/picker-field/open-choice';
import { PickedDescriptionComponent } from '@/components/picker-field/picked-description.component';
import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { type ScreenName } from '@/core/analytics/analytics-names';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { NavigationService } from '@/navigation/navigation.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { type DrugQuestion, type DrugSelection } from './drug-picker';

/** The drug or product that animals were given. */
@Component({
  selector: 'app-drug',
  imports: [PickedDescriptionComponent, PickerFieldComponent],
  template: `
    <app-picker-field
      [label]="mainLabel()"
      [text]="choice.text()"
      [required]="required()"
      (opened)="selectDrug()"
    />
    <app-picked-description [choice]="choice" [maxLength]="otherDrugDescriptionMaxLength" />
  `,
})
export class DrugComponent extends FormField {
  readonly formGroup = input.required<FormGroup>();
  readonly storedDrugName = input<string | null>();
  readonly storedOtherDrugDescription = input<string | null>();
  readonly mainLabel = input.required<string>();
  readonly required = input(true);
  readonly allowedDrugCategoryNames = input.required<readonly string[]>();
  readonly customLabelTexts = input<DrugQuestion['customLabelTexts']>();
  readonly hideDrugCabinet = input(false);
  readonly otherDrugLabel = input('Other');
  readonly selectDrugGaView = input<ScreenName>();
  /** On a record that exists, another drug calls for a look at all other fields. Says what the drug is called then. */
  readonly reviewAfterChangeOf = input<string>();
  readonly drugUpdated = output<DrugSelection>();
  readonly otherDrugDescriptionUpdated = output<string | null>();
  /** Where the page should put the cursor when it comes back from the picker. */
  readonly setFocusElement = output<HTMLElement>();

  /** What was picked since the form was opened. */
  selection?: DrugSelection;
  private readonly alertService = inject(AlertService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationService = inject(NavigationService);
  private readonly description = viewChild.required(PickedDescriptionComponent);
  protected readonly otherDrugDescriptionMaxLength = 30;
  protected readonly choice = new OpenChoice('Other', this.otherDrugLabel);

  protected override onInit() {
    this.choice.start(this.storedDrugName(), this.storedOtherDrugDescription());
    this.formGroup().setControl('drug', this.choice.name);
    this.formGroup().setControl('otherDrugDescription', this.choice.description);
    this.reportChanges(this.choice.description, (text) => this.otherDrugDescriptionUpdated.emit(text));
  }

  protected async selectDrug() {
    const screen = this.selectDrugGaView();
    if (screen) this.gaService.trackView(screen);
    const selection = await this.navigationService.ask('AddDrugPage', {
      selectedDrug: this.choice.text(),
      customLabelTexts: this.customLabelTexts(),
      allowedDrugCategoryNames: this.allowedDrugCategoryNames(),
      hideDrugCabinet: this.hideDrugCabinet(),
    });
    if (!selection) return;
    this.selection = selection;
    this.choice.take(selection.drug);
    if (this.choice.isDescribed()) this.setFocusElement.emit(this.description().element);
    this.drugUpdated.emit(selection);
    const changed = this.reviewAfterChangeOf();
    if (!changed) return;
    void this.alertService.info(
      `You have changed the ${changed} on the treatment, please ensure you review all other fields and update accordingly.`,
    );
  }
}
