/*
 * Edits an amount and its unit as a local dose and closes with that dose when the form is saved.
 * The settings input seeds the dose, the two controls change it through the fields, and the step
 * is complete once both parts are filled in.
 */
import { Component, computed, input, linkedSignal, viewChild } from '@angular/core';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { fieldsOf } from '@/components/record-form/answers';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { vaccineDoseUnits } from '@/features/mobs/vaccines';
import { AskedPage } from '@/navigation/pages/asked-page';
import { type VaccineDoseSettings } from '@/records/vaccine-treatment';

/** The amount per cow. */
@Component({
  selector: 'page-vaccine-dose',
  imports: [FormStepDirective, InputNumericComponent, OptionListComponent, RecordFormComponent],
  template: `
    <app-record-form title="AMOUNT PER COW" doneText="Continue" (save)="close(dose())">
      <section formStep="Amount per Cow" [isComplete]="isComplete()">
        <app-input-numeric
          label="Amount per Cow"
          maxWholeDigits="4"
          maxFractionalDigits="1"
          [(value)]="fields.amountPerDose"
        />
        <app-option-list [list]="units" [(value)]="fields.treatmentAmountType" />
      </section>
    </app-record-form>
  `,
})
export class VaccineDosePage extends AskedPage<'VaccineDosePage'> {
  readonly vaccineDoseSettings = input<VaccineDoseSettings>({});

  /**
   * Finds the box by its component type, which returns the first match. It works without a
   * template name because the form has a single numeric input.
   */
  private readonly amount = viewChild.required(InputNumericComponent);

  protected readonly units = vaccineDoseUnits;
  /**
   * Writable by the form, but reset to the settings when that input changes.
   */
  protected readonly dose = linkedSignal(() => this.vaccineDoseSettings());
  protected readonly fields = fieldsOf(this.dose);
  /**
   * Both parts must be truthy: an amount of 2.5 without a unit is incomplete, and so is an amount
   * of 0 with one.
   */
  protected readonly isComplete = computed(
    () => !!this.dose().amountPerDose && !!this.dose().treatmentAmountType,
  );

  protected override pageDidEnter() {
    if (!this.dose().amountPerDose) this.amount().setFocus();
  }
}
