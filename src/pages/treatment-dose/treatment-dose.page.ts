import { Component, computed, input, linkedSignal, viewChild } from '@angular/core';
import { FormGroup } from '@angular/forms';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { doseIntervals } from '@/features/herd-treatments/dose-intervals';
import { doseUnits, isDosePlanComplete } from '@/features/treatments/form/dose-plan';
import { AskedPage } from '@/navigation/pages/asked-page';
import { type TreatmentDoseSettings } from '@/records/animal-treatment';

@Component({
  selector: 'page-treatment-dose',
  imports: [FormStepDirective, InputNumericComponent, OptionListComponent, RecordFormComponent],
  template: `
    <app-record-form title="DOSE" doneText="Continue" (save)="close(plan())">
      <section formStep="Dose" [isComplete]="isComplete()">
        <app-input-numeric
          #amount
          label="Dose Amount per Cow"
          name="amountPerDose"
          maxWholeDigits="4"
          [formGroup]="form"
          [storedValue]="plan().amountPerDose"
          (valueUpdated)="change({ amountPerDose: $event })"
        />
        <app-option-list
          [list]="doseUnits"
          [formGroup]="form"
          [stored]="plan().treatmentAmountType"
          (valueUpdated)="change({ treatmentAmountType: $event })"
        />
        <app-input-numeric
          label="Number of Doses per Cow"
          name="numberOfDoses"
          maxWholeDigits="3"
          [formGroup]="form"
          [storedValue]="plan().numberOfDoses"
          (valueUpdated)="change({ numberOfDoses: $event })"
        />
        @if ((plan().numberOfDoses ?? 0) > 1) {
          <app-option-list
            [list]="doseIntervals"
            [formGroup]="form"
            [stored]="plan().treatmentInterval"
            (valueUpdated)="change({ treatmentInterval: $event })"
          />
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
  protected readonly form = new FormGroup({});
  protected readonly plan = linkedSignal(() => this.treatmentDoseSettings());
  protected readonly isComplete = computed(() => isDosePlanComplete(this.plan()));

  protected override pageDidEnter() {
    if (!this.plan().amountPerDose) this.amount().setFocus();
  }

  protected change(part: TreatmentDoseSettings) {
    this.plan.update((plan) => ({ ...plan, ...part }));
  }
}
