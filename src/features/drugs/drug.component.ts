import { Component, computed, inject, input, output } from '@angular/core';

import { DescribedPickerComponent } from '@/components/picker-field/described-picker.component';
import { type ScreenName } from '@/core/analytics/analytics-names';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { NavigationService } from '@/navigation/navigation.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { type DrugQuestion, type DrugSelection } from './drug-picker';

/** The drug or product that animals were given. */
@Component({
  selector: 'app-drug',
  imports: [DescribedPickerComponent],
  template: `
    <app-described-picker
      [label]="mainLabel()"
      [required]="required()"
      [select]="selectDrug"
      [value]="value()"
      [text]="text()"
      (valueChange)="report($event)"
      [description]="description()"
      (descriptionChange)="descriptionChange.emit($event)"
    />
  `,
})
export class DrugComponent {
  readonly value = input<string | null>();
  /** Empty when it was taken back. */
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

  /** What was picked since the form was opened. */
  selection?: DrugSelection;
  private readonly alertService = inject(AlertService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationService = inject(NavigationService);
  protected readonly text = computed(() => (this.value() === 'Other' ? this.otherDrugLabel() : this.value()));

  protected readonly selectDrug = async (selectedDrug?: string) => {
    const screen = this.selectDrugGaView();
    if (screen) this.gaService.trackView(screen);
    const selection = await this.navigationService.ask('AddDrugPage', {
      selectedDrug,
      customLabelTexts: this.customLabelTexts(),
      allowedDrugCategoryNames: this.allowedDrugCategoryNames(),
      hideDrugCabinet: this.hideDrugCabinet(),
      offersNone: !this.required() && !!selectedDrug,
    });
    if (selection) this.selection = selection;
    return selection?.drug;
  };

  protected report(drug: string) {
    this.valueChange.emit(drug);
    const changed = this.reviewAfterChangeOf();
    if (!changed) return;
    void this.alertService.info(
      `You have changed the ${changed} on the treatment, please ensure you review all other fields and update accordingly.`,
    );
  }
}
