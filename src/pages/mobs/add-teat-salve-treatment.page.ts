import { Component, computed, input } from '@angular/core';

import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { GroupMobNameComponent } from '@/features/mobs/group-mob-name.component';
import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { RecordDraft } from '@/components/record-form/record-draft';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { categoriesFor } from '@/features/drugs/drug-categories';
import { DrugComponent } from '@/features/drugs/drug.component';
import { TeatSalveReasonComponent } from '@/features/mobs/teat-salve-reason.component';
import {
  doseUnitOf,
  doseUnits,
  doseUnitText,
  isReasonComplete,
  isUseComplete,
  teatSalveForm,
} from '@/features/mobs/teat-salves';
import { type TeatSalveTreatment } from '@/records/teat-salve-treatment';

@Component({
  selector: 'page-add-teat-salve-treatment',
  imports: [
    DateAmPmDisplayComponent,
    DrugComponent,
    FormStepDirective,
    GroupMobNameComponent,
    InputNumericComponent,
    PickerFieldComponent,
    RecordFormComponent,
    TeatSalveReasonComponent,
  ],
  templateUrl: './add-teat-salve-treatment.page.html',
})
export class AddTeatSalveTreatmentPage extends RecordFormPage {
  /** The record to edit. */
  readonly treatment = input<TeatSalveTreatment>();

  protected readonly mob = new RecordDraft(this, teatSalveForm, this.treatment);
  protected readonly answers = this.mob.answers;
  protected readonly fields = this.mob.fields;
  protected readonly isReasonComplete = isReasonComplete;
  protected readonly isUseComplete = isUseComplete;

  protected readonly categories = categoriesFor.teatSalves;
  protected readonly doseUnit = computed(() => doseUnitText(this.answers().treatmentAmountType));

  protected async selectDoseUnit() {
    const selectedItem = this.doseUnit();
    const unit = await this.navigationService.ask('AddItemPage', {
      title: 'SELECT UNIT',
      items: selectedItem ? ['None', ...doseUnits] : doseUnits,
      selectedItem,
    });
    if (unit) this.mob.answer({ treatmentAmountType: unit === 'None' ? null : doseUnitOf(unit) });
  }
}
