/*
 * Shows the form that records a vaccine given to a mob, or edits the record passed in as
 * `treatment`. One RecordDraft carries the whole entry: the template reads its answers and fields,
 * the dose page writes into it, and saving goes through it. The remaining fields only make
 * imported lists and functions visible to the template, which can reach nothing but members of the
 * class.
 */
import { Component, inject, input, viewChildren } from '@angular/core';

import { OptionListComponent } from '@/components/option-list/option-list.component';
import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { RecordDraft } from '@/components/record-form/record-draft';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { categoriesFor } from '@/features/drugs/drug-categories';
import { DrugCabinetService } from '@/features/drugs/drug-cabinet.service';
import { DrugComponent } from '@/features/drugs/drug.component';
import { AdministeredByComponent } from '@/features/herd-treatments/administered-by.component';
import { TreatmentStartComponent } from '@/features/herd-treatments/treatment-start.component';
import { GroupAnimalsComponent } from '@/features/mobs/group-animals.component';
import { amountPerCow } from '@/features/mobs/mob-texts';
import { isVaccineComplete, vaccineCounts, vaccineForm, vaccineMethods } from '@/features/mobs/vaccines';
import { type VaccineTreatment } from '@/records/vaccine-treatment';

@Component({
  selector: 'page-add-vaccine',
  imports: [
    AdministeredByComponent,
    DrugComponent,
    FormStepDirective,
    GroupAnimalsComponent,
    OptionListComponent,
    PickerFieldComponent,
    RecordFormComponent,
    TreatmentStartComponent,
  ],
  templateUrl: './add-vaccine.page.html',
})
export class AddVaccinePage extends RecordFormPage {
  /** The record to edit. */
  readonly treatment = input<VaccineTreatment>();

  /**
   * Takes the input as a signal and not its value, since inputs are not set yet while fields are
   * initialised. It has to stand below `treatment` and above the fields that read from it.
   */
  protected readonly vaccine = new RecordDraft(this, vaccineForm, this.treatment);
  protected readonly answers = this.vaccine.answers;
  protected readonly fields = this.vaccine.fields;
  protected readonly counts = vaccineCounts;
  protected readonly isVaccineComplete = isVaccineComplete;

  protected readonly categories = categoriesFor.vaccines;
  protected readonly methods = vaccineMethods;
  protected readonly amountPerCow = amountPerCow;
  /**
   * A signal query, so it yields the drug components rendered at the moment it is read.
   */
  private readonly drugs = viewChildren(DrugComponent);
  private readonly drugCabinetService = inject(DrugCabinetService);

  protected async selectDose() {
    const { amountPerDose, treatmentAmountType } = this.answers();
    const dose = await this.navigationService.ask('VaccineDosePage', {
      vaccineDoseSettings: { amountPerDose, treatmentAmountType },
    });
    // Without a returned dose the draft keeps the amount and unit it had.
    if (dose) this.vaccine.answer(dose);
  }

  protected save() {
    // The cabinet is updated in the `afterwards` step, with the farm that this step receives. The
    // promise is dropped on purpose, so callers cannot wait for the save.
    void this.vaccine.save({ afterwards: ({ farm }) => this.drugCabinetService.addUsed(farm, this.drugs()) });
  }
}
