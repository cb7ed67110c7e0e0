/*
 * Enters a new drench or changes an existing one. `EnteredRecord` holds the answers, which the
 * page exposes to its template along with the fixed options for categories, intervals and methods.
 * Completeness combines the validity of the form controls with checks on the answers themselves.
 * Saving goes through the same `EnteredRecord`, and the drugs used are added to the farm's drug
 * cabinet afterwards.
 */
import { Component, computed, inject, input, viewChildren } from '@angular/core';
import { FormGroup } from '@angular/forms';

import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { validityOf } from '@/components/form-field/form-signals';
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
import { isWithholdingComplete } from '@/features/herd-treatments/milk-withholding';
import { MilkWithholdingComponent } from '@/features/herd-treatments/milk-withholding.component';
import { drenchCounts, drenchEntry, drenchMethods } from '@/features/mobs/drenches';
import { GroupAnimalsComponent } from '@/features/mobs/group-animals.component';
import { type DrenchTreatment } from '@/records/drench-treatment';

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

  /**
   * Gets the `treatment` signal itself, not its value, because inputs aren't set yet while fields
   * are initialised. Fields run from top to bottom, so `treatment` has to stay above this line and
   * `answers` below it.
   */
  protected readonly drench = new EnteredRecord(this, drenchEntry, this.treatment);
  protected readonly answers = this.drench.answers;
  protected readonly counts = drenchCounts;
  /**
   * Starts without controls, and Angular counts an empty group as valid. Form validity alone
   * therefore doesn't prove that the questions were answered.
   */
  protected readonly form = new FormGroup({});
  private readonly isFormValid = validityOf(this.form);
  protected readonly isComplete = computed(() => {
    const answers = this.answers();
    // A missing number of doses fails here and so does 0, even if the controls are valid.
    return this.isFormValid() && !!answers.numberOfDoses && isWithholdingComplete(answers, false);
  });

  protected readonly categories = categoriesFor.drenches;
  /**
   * Spread into a new object, so that the default of 24 hr applies to this page and the shared
   * `doseIntervals` keeps its own.
   */
  protected readonly doseIntervals = { ...doseIntervals, defaultValue: '24 hr' };
  protected readonly methods = drenchMethods;
  private readonly drugs = viewChildren(DrugComponent);
  private readonly drugCabinetService = inject(DrugCabinetService);

  protected save() {
    // `this.drugs()` is read when the callback runs, not when Save is tapped, so it gives the drug
    // components in the view at that moment. The farm comes from the save.
    void this.drench.save({ afterwards: ({ farm }) => this.drugCabinetService.addUsed(farm, this.drugs()) });
  }
}
