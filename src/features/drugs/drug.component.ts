import { Component, computed, DestroyRef, inject, input, output } from '@angular/core';

import { DescribedPickerComponent } from '@/components/picker-field/described-picker.component';
import { type ScreenName } from '@/core/analytics/analytics-names';
import { nameOr } from '@/core/texts/chosen';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { NavigationService } from '@/navigation/navigation.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { type DrugQuestion, type DrugSelection } from './drug-picker';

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
      (focusin)="givenBefore ||= givenTo()"
      (redescribed)="redescribe($event)"
    />
  `,
})
export class DrugComponent {
  readonly value = input<string | null>();
  /** `''` if the user chose "None". "Other" is reported again when it means another drug. */
  readonly valueChange = output<string>();
  /** The drug in the user's own words, if the value is "Other". */
  readonly description = input<string | null>();
  readonly descriptionChange = output<string>();
  readonly mainLabel = input.required<string>();
  readonly required = input(true);
  readonly allowedDrugCategoryNames = input.required<readonly string[]>();
  readonly customLabelTexts = input<DrugQuestion['customLabelTexts']>();
  readonly hideDrugCabinet = input(false);
  readonly otherDrugLabel = input('Other');
  readonly selectDrugGaView = input<ScreenName>();
  /**
   * What to call the drug in an alert that asks to check all other fields. Set it when an existing record is edited.
   */
  readonly reviewAfterChangeOf = input<string>();

  /**
   * The animals that were given the drug already. Then the user is asked whether another drug replaces it or was given
   * after it.
   */
  readonly givenTo = input<string>();
  /** They were given both. The form is to save this drug first. */
  readonly givenAfter = output();

  /** The last choice since the form was opened. */
  selection?: DrugSelection;
  /** The drug that was given after this one, and belongs to a record of its own. */
  another?: DrugSelection;
  /** `givenTo`, as it was before somebody began to change the description. */
  protected givenBefore?: string;
  private readonly alertService = inject(AlertService);
  private readonly destroyRef = inject(DestroyRef);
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
    if (!selection) return undefined;
    const [who, drug] = [this.givenBefore ?? this.givenTo(), this.value()];
    const isSame = selection.drug === drug && drug !== 'Other';
    const isAnother =
      !!who && !!drug && !isSame && (await this.wasGiven(who, nameOr({ name: drug }, this.description())));
    this.another = isAnother ? selection : undefined;
    if (isAnother) {
      this.givenAfter.emit();
      return undefined;
    }
    this.givenBefore = undefined;
    this.selection = selection;
    if (selection.drug === 'Other') this.descriptionChange.emit('');
    return selection.drug;
  };

  protected async redescribe({ before, description }: { before: string; description: string }) {
    if (this.givenBefore) {
      // Until that is answered, the form waits for a description.
      this.descriptionChange.emit('');
      const isAnother = await this.wasGiven(this.givenBefore, before);
      if (this.destroyRef.destroyed) return;
      this.givenBefore = undefined;
      this.another = isAnother ? { drug: 'Other', category: '', shouldAddToCabinet: false } : undefined;
      this.descriptionChange.emit(isAnother ? before : description);
      if (isAnother) return this.givenAfter.emit();
    }
    this.report('Other');
  }

  /** If the user closes the question, both drugs count as given, so that no withholding period is lost. */
  private async wasGiven(who: string, drug: string | undefined): Promise<boolean> {
    const question = {
      modalTitle: 'ANOTHER DRUG',
      modalMessage: `Was ${who} really given ${drug || 'the first drug'}?`,
      confirmText: 'No, Correct the Record',
      cancelText: 'Yes, and now another drug',
    };
    return !(await this.alertService.confirm(question, true));
  }

  protected report(drug: string) {
    this.valueChange.emit(drug);
    const changed = this.reviewAfterChangeOf();
    if (!changed) return;
    void this.alertService.info(
      `You have changed the ${changed} on the treatment, please ensure you review all other fields and update accordingly.`,
    );
  }
}
