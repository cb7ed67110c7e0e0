import { Component, inject, input, viewChildren } from '@angular/core';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { RecordDraft } from '@/components/record-form/record-draft';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { categoriesFor } from '@/features/drugs/drug-categories';
import { DrugCabinetService } from '@/features/drugs/drug-cabinet.service';
import { DrugComponent } from '@/features/drugs/drug.component';
import { AdministeredByComponent } from '@/features/herd-treatments/administered-by.component';
import { MeatWithholdingComponent } from '@/features/herd-treatments/meat-withholding.component';
import { TreatmentStartComponent } from '@/features/herd-treatments/treatment-start.component';
import { dryCowCounts, dryCowForm, isDryCowComplete } from '@/features/mobs/dry-cows';
import { GroupAnimalsComponent } from '@/features/mobs/group-animals.component';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';

@Component({
  selector: 'page-add-dry-cow-treatment',
  imports: [
    AdministeredByComponent,
    DrugComponent,
    FormStepDirective,
    GroupAnimalsComponent,
    InputNumericComponent,
    MeatWithholdingComponent,
    RecordFormComponent,
    TreatmentStartComponent,
  ],
  templateUrl: './add-dry-cow-treatment.page.html',
})
export class AddDryCowTreatmentPage extends RecordFormPage {
  /** The record to edit. */
  readonly treatment = input<DryCowTreatment>();

  protected readonly mob = new RecordDraft(this, dryCowForm, this.treatment);
  protected readonly answers = this.mob.answers;
  protected readonly fields = this.mob.fields;
  protected readonly counts = dryCowCounts;
  protected readonly isDryCowComplete = isDryCowComplete;

  protected readonly categories = categoriesFor;
  private readonly drugs = viewChildren(DrugComponent);
  private readonly drugCabinetService = inject(DrugCabinetService);

  protected save() {
    void this.mob.save({ afterwards: ({ farm }) => this.drugCabinetService.addUsed(farm, this.drugs()) });
  }
}
