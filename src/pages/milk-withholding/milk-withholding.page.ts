import { Component, computed, input, linkedSignal, viewChild } from '@angular/core';
import { FormGroup } from '@angular/forms';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { YesNoComponent } from '@/components/yes-no/yes-no.component';
import {
  isWithholdingComplete,
  milkingFrequencies,
  withholdingUnits,
} from '@/features/herd-treatments/milk-withholding';
import { AskedPage } from '@/navigation/pages/asked-page';
import { type MilkWithholding } from '@/records/herd-treatments/herd-treatment';

@Component({
  selector: 'page-milk-withholding',
  imports: [
    FormStepDirective,
    InputNumericComponent,
    OptionListComponent,
    RecordFormComponent,
    YesNoComponent,
  ],
  template: `
    <app-record-form title="MILK WITHHOLDING" doneText="Continue" (save)="close(withholding())">
      <section formStep="Milk Withholding" [isComplete]="isComplete()">
        <app-input-numeric
          label="Milk Withholding Period"
          name="milkWithholdingPeriod"
          maxWholeDigits="3"
          [formGroup]="form"
          [storedValue]="withholding().milkingWithholdingPeriod"
          (valueUpdated)="change({ milkingWithholdingPeriod: $event })"
        />
        <app-option-list
          [list]="withholdingUnits"
          [formGroup]="form"
          [stored]="withholding().milkingWithholdingType"
          (valueUpdated)="change({ milkingWithholdingType: $event })"
        />
        @if (withholding().milkingWithholdingType === 'Milkings') {
          <app-option-list
            [list]="milkingFrequencies"
            [formGroup]="form"
            [stored]="withholding().milkingFrequency"
            (valueUpdated)="change({ milkingFrequency: $event })"
          />
        }
        @if (asksForExtension()) {
          <app-yes-no
            baseLabel="Extend Milk WHP by 24 hours"
            formControlBaseName="extendBy24Hrs"
            [formGroup]="form"
            [required]="true"
            [showNoButtonOnLeft]="false"
            [defaultValue]="withholding().extendWhpBy24Hrs"
            (valueUpdated)="change({ extendWhpBy24Hrs: $event })"
          />
        }
      </section>
    </app-record-form>
  `,
})
export class MilkWithholdingPage extends AskedPage<'MilkWithholdingPage'> {
  readonly milkWithholding = input<MilkWithholding>({});
  readonly showExtendWithholding = input(false);

  private readonly period = viewChild.required(InputNumericComponent);

  protected readonly withholdingUnits = withholdingUnits;
  protected readonly milkingFrequencies = milkingFrequencies;
  protected readonly form = new FormGroup({});
  protected readonly withholding = linkedSignal(() => this.milkWithholding());
  protected readonly asksForExtension = computed(
    () => this.showExtendWithholding() && !!this.withholding().milkingWithholdingPeriod,
  );
  protected readonly isComplete = computed(() =>
    isWithholdingComplete(this.withholding(), this.showExtendWithholding()),
  );

  protected override pageDidEnter() {
    if (this.withholding().milkingWithholdingPeriod == null) this.period().setFocus();
  }

  protected change(part: MilkWithholding) {
    this.withholding.update((withholding) => ({ ...withholding, ...part }));
  }
}
