/*
 * Asks for the amount of vaccine per cow and its unit, and closes with both as the answer. The
 * settings passed in seed a local copy, each field reports its change into that copy, and the step
 * counts as complete once both parts are there. Nothing goes back to the asker before the page
 * closes.
 */
import { Component, computed, input, linkedSignal, viewChild } from '@angular/core';
import { FormGroup } from '@angular/forms';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { vaccineDoseUnits } from '@/features/mobs/vaccines';
import { AskedPage } from '@/navigation/pages/asked-page';
import { type VaccineDoseSettings } from '@/records/vaccine-treatment';

/** How much of a vaccine each cow gets. */
@Component({
  selector: 'page-vaccine-dose',
  imports: [FormStepDirective, InputNumericComponent, OptionListComponent, RecordFormComponent],
  template: `
    <app-record-form title="AMOUNT PER COW" doneText="Continue" (save)="close(dose())">
      <section formStep="Amount per Cow" [isComplete]="isComplete()">
        <app-input-numeric
          label="Amount per Cow"
          name="amountPerDose"
          maxWholeDigits="4"
          maxFractionalDigits="1"
          [formGroup]="form"
          [storedValue]="dose().amountPerDose"
          (valueUpdated)="change({ amountPerDose: $event ?? undefined })"
        />
        <app-option-list
          [list]="units"
          [formGroup]="form"
          [stored]="dose().treatmentAmountType"
          (valueUpdated)="change({ treatmentAmountType: $event })"
        />
      </section>
    </app-record-form>
  `,
})
export class VaccineDosePage extends AskedPage<'VaccineDosePage'> {
  readonly vaccineDoseSettings = input<VaccineDoseSettings>({});

  private readonly amount = viewChild.required(InputNumericComponent);

  protected readonly units = vaccineDoseUnits;
  /**
   * Starts empty and is handed to both fields. The answer is taken from dose, not from this group.
   */
  protected readonly form = new FormGroup({});
  protected readonly dose = linkedSignal(() => this.vaccineDoseSettings());
  /**
   * An amount of 0 counts as missing. An amount of 2.5 without a unit is incomplete as well, and
   * becomes complete when a unit is chosen.
   */
  protected readonly isComplete = computed(
    () => !!this.dose().amountPerDose && !!this.dose().treatmentAmountType,
  );

  /**
   * The field is a required view child, which can be read only after the view has been rendered.
   * An amount that is already there is left without focus.
   */
  protected override pageDidEnter() {
    if (!this.dose().amountPerDose) this.amount().setFocus();
  }

  protected change(part: VaccineDoseSettings) {
    // Builds a new object, so the signal notices the change and the settings passed in stay
    // untouched. A cleared amount arrives as undefined and overwrites the old one, while the unit
    // is kept.
    this.dose.update((dose) => ({ ...dose, ...part }));
  }
}
