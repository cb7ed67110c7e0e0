/*
 * Edits the dose of a treatment as a local plan and closes with that plan when the form is saved.
 * The settings input seeds the plan, the controls change it through the fields, and both the
 * completeness check and the template read it back. The list of intervals is on screen only while
 * the plan calls for one.
 */
import { Component, computed, input, linkedSignal, viewChild } from '@angular/core';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { fieldsOf } from '@/components/record-form/answers';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { doseIntervals } from '@/features/herd-treatments/dose-intervals';
import { doseUnits, isDosePlanComplete } from '@/features/treatments/form/dose-plan';
import { AskedPage } from '@/navigation/pages/asked-page';
import { type TreatmentDoseSettings } from '@/records/animal-treatment';
import { hasInterval } from '@/features/herd-treatments/plan';

@Component({
  selector: 'page-treatment-dose',
  imports: [FormStepDirective, InputNumericComponent, OptionListComponent, RecordFormComponent],
  template: `
    <app-record-form title="DOSE" doneText="Continue" (save)="close(plan())">
      <section formStep="Dose" [isComplete]="isComplete()">
        <app-input-numeric
          #amount
          label="Dose Amount per Cow"
          maxWholeDigits="4"
          [(value)]="fields.amountPerDose"
        />
        <app-option-list [list]="doseUnits" [(value)]="fields.treatmentAmountType" />
        <app-input-numeric
          label="Number of Doses per Cow"
          maxWholeDigits="3"
          [(value)]="fields.numberOfDoses"
        />
        @if (hasInterval(plan())) {
          <app-option-list [list]="doseIntervals" [(value)]="fields.treatmentInterval" />
        }
      </section>
    </app-record-form>
  `,
})
export class TreatmentDosePage extends AskedPage<'TreatmentDosePage'> {
  readonly treatmentDoseSettings = input<TreatmentDoseSettings>({});

  private readonly amount = viewChild.required<InputNumericComponent>('amount');

  protected readonly doseUnits = doseUnits;
  protected readonly doseIntervals = doseIntervals;
  /**
   * A template reaches only members of its class, so the imported function has to be exposed here.
   */
  protected readonly hasInterval = hasInterval;
  /**
   * The form can write to a linked signal, yet it starts again from the settings when that input
   * changes, which drops the edits made so far.
   */
  protected readonly plan = linkedSignal(() => this.treatmentDoseSettings());
  /**
   * A plan that calls for no interval gets null in its place, so a choice made while the list was
   * visible does not linger in the answer. The spread makes a new object and leaves the given plan
   * as it was.
   */
  protected readonly fields = fieldsOf(this.plan, (plan) =>
    hasInterval(plan) ? plan : { ...plan, treatmentInterval: null },
  );
  protected readonly isComplete = computed(() => isDosePlanComplete(this.plan()));

  protected override pageDidEnter() {
    // A missing or zero amount puts the cursor in the amount box, while a plan that already has
    // one, say 5, opens without taking the focus. The required query can be read only once the
    // view exists, hence this hook.
    if (!this.plan().amountPerDose) this.amount().setFocus();
  }
}
