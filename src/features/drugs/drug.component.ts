import { Component, computed, inject, input, output } from '@angular/core';

import { DescribedPickerComponent } from '@/components/picker-field/described-picker.component';
import { type ScreenName } from '@/core/analytics/analytics-names';
import { nameOr } from '@/core/texts/chosen';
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
      (redescribed)="otherMeant.emit()"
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
  /** By "Other", another drug is meant than before. */
  readonly otherMeant = output();
  readonly mainLabel = input.required<string>();
  readonly required = input(true);
  readonly allowedDrugCategoryNames = input.required<readonly string[]>();
  readonly customLabelTexts = input<DrugQuestion['customLabelTexts']>();
  readonly hideDrugCabinet = input(false);
  readonly otherDrugLabel = input('Other');
  readonly selectDrugGaView = input<ScreenName>();
  /** On a record that exists, another drug calls for a look at all other fields. Says what the drug is called then. */
  readonly reviewAfterChangeOf = input<string>();

  /** Who has had the drug already. Then another one may have been given after it, and not in its place. */
  readonly givenTo = input<string>();
  readonly givenAfter = output<DrugSelection>();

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
    if (selection && (await this.wasGivenBefore(selection.drug))) {
      this.givenAfter.emit(selection);
      return undefined;
    }
    if (selection) this.selection = selection;
    return selection?.drug;
  };

  /** Who closes the question has given both: nothing that keeps milk out gets lost by that. */
  private async wasGivenBefore(another: string): Promise<boolean> {
    const [who, drug] = [this.givenTo(), this.value()];
    if (!who || !drug || (another === drug && drug !== 'Other')) return false;
    const question = {
      modalTitle: 'ANOTHER DRUG',
      modalMessage: `Was ${who} really given ${nameOr({ name: drug }, this.description()) || 'the first drug'}?`,
      confirmText: 'No, Correct the Record',
      cancelText: 'Yes, and now another drug',
    };
    return !(await this.alertService.confirm(question, true));
  }

  protected report(drug: string) {
    const isOther = drug === 'Other' && drug === this.value();
    this.valueChange.emit(drug);
    if (isOther) {
      this.descriptionChange.emit('');
      this.otherMeant.emit();
    }
    const changed = this.reviewAfterChangeOf();
    if (!changed) return;
    void this.alertService.info(
      `You have changed the ${changed} on the treatment, please ensure you review all other fields and update accordingly.`,
    );
  }
}
