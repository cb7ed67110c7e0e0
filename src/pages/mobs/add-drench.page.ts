import { Component, inject, input, viewChildren } from '@angular/core';

import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { EnteredRecord } from '@/components/record-form/entered-record';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { categoriesFor } from '@/features/drugs/drug-categories';
import { DrugCabinetService } from '@/features/drugs/drug-cabinet.service';
import { DrugComponent } from '@/features/drugs/drug.component';
import { AdministeredByComponent } from '@/features/herd-treatments/administered-by.component';
import { doseIntervals } from '@/features/herd-treatments/dose-intervals';
import { MeatWithholdingComponent } from '@/features/herd-treatments/meat-withholding.component';
import { MilkWithholdingComponent } from '@/features/herd-treatments/milk-withholding.component';
import { drenchCounts, drenchEntry, drenchMethods, isDrenchComplete } from '@/features/mobs/drenches';
import { GroupAnimalsComponent } from '@/features/mobs/group-animals.component';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { hasInterval } from '@/records/herd-treatments/plan';

@Component({
  selector: 'page-add-drench',
  imports: [
    AdministeredByComponent,
    DateAmPmDisplayComponent,
    DrugComponent,
    FormStepDirective,
    GroupAnimalsComponent,
    InputNumericComponent,
    MeatWithholdingComponent,
    MilkWithholdingComponent,
    OptionListComponent,
    RecordFormComponent,
  ],
  templateUrl: './add-drench.page.html',
})
export class AddDrenchPage extends RecordFormPage {
  /** The record that is to be changed. */
  readonly treatment = input<DrenchTreatment>();

  protected readonly drench = new EnteredRecord(this, drenchEntry, this.treatment);
  protected readonly answers = this.drench.answers;
  protected readonly fields = this.drench.fields;
  protected readonly counts = drenchCounts;
  protected readonly isDrenchComplete = isDrenchComplete;

  protected readonly categories = categoriesFor.drenches;
  protected readonly doseIntervals = doseIntervals;
  protected readonly hasInterval = hasInterval;
  protected readonly methods = drenchMethods;
  private readonly drugs = viewChildren(DrugComponent);
  private readonly drugCabinetService = inject(DrugCabinetService);

  protected save() {
    void this.drench.save({ afterwards: ({ farm }) => this.drugCabinetService.addUsed(farm, this.drugs()) });
  }
}
