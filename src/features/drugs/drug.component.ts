import { Component, computed, inject, input, output, viewChild } from '@angular/core';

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
    <app-picker-field [label]="mainLabel()" [text]="text()" [required]="required()" (opened)="selectDrug()" />
    <app-picked-description
      [isAsked]="value() === 'Other'"
      [maxLength]="otherDrugDescriptionMaxLength"
      [value]="description()"
      (valueChange)="descriptionChange.emit($event)"
    />
  `,
})
export class DrugComponent {
  readonly value = input<string | null>();
  readonly valueChange = output<string>();
  /** What "Other" means. It goes with that answer. */
  readonly description = input<string | null>();
  readonly descriptionChange = output<string>();
  readonly mainLabel = input.required<string>();
  readonly required = input(true);
  readonly allowedDrugCategoryNames = input.required<readonly string[]>();
  readonly customLabelTexts = input<DrugQuestion['customLabelTexts']>();
  readonly hideDrugCabinet = input(false);
  readonly otherDrugLabel = input('Other');
  readonly selectDrugGaView = input<ScreenName>();
  /** On a record that exists, another drug calls for a look at all other fields. Says what the drug is called then. */
  readonly reviewAfterChangeOf = input<string>();
  /** Where the page should put the cursor when it comes back from the picker. */
  readonly setFocusElement = output<HTMLElement>();

  /** What was picked since the form was opened. */
  selection?: DrugSelection;
  private readonly alertService = inject(AlertService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationService = inject(NavigationService);
  private readonly descriptionField = viewChild.required(PickedDescriptionComponent);
  protected readonly otherDrugDescriptionMaxLength = 30;
  protected readonly text = computed(() => (this.value() === 'Other' ? this.otherDrugLabel() : this.value()));

  protected async selectDrug() {
    const screen = this.selectDrugGaView();
    if (screen) this.gaService.trackView(screen);
    const selection = await this.navigationService.ask('AddDrugPage', {
      selectedDrug: this.text() ?? undefined,
      customLabelTexts: this.customLabelTexts(),
      allowedDrugCategoryNames: this.allowedDrugCategoryNames(),
      hideDrugCabinet: this.hideDrugCabinet(),
    });
    if (!selection) return;
    this.selection = selection;
    if (selection.drug !== this.value()) this.descriptionChange.emit('');
    this.valueChange.emit(selection.drug);
    if (selection.drug === 'Other') this.setFocusElement.emit(this.descriptionField().element);
    const changed = this.reviewAfterChangeOf();
    if (!changed) return;
    void this.alertService.info(
      `You have changed the ${changed} on the treatment, please ensure you review all other fields and update accordingly.`,
    );
  }
}
