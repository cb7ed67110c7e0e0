import { Component, computed, inject, input, viewChild } from '@angular/core';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { RecordDraft } from '@/components/record-form/record-draft';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { categoriesFor } from '@/features/drugs/drug-categories';
import { DrugCabinetService } from '@/features/drugs/drug-cabinet.service';
import { DrugComponent } from '@/features/drugs/drug.component';
import { type DrugSelection } from '@/features/drugs/drug-picker';
import { AdministeredByComponent } from '@/features/herd-treatments/administered-by.component';
import { doseIntervals } from '@/features/herd-treatments/dose-intervals';
import { isGivenDrug } from '@/features/herd-treatments/given-drug';
import { MeatWithholdingComponent } from '@/features/herd-treatments/meat-withholding.component';
import { MilkWithholdingComponent } from '@/features/herd-treatments/milk-withholding.component';
import { TreatmentStartComponent } from '@/features/herd-treatments/treatment-start.component';
import {
  drenchWithNewDrug,
  drenchCounts,
  drenchForm,
  drenchMethods,
  endDrenchForNewDrug,
  isDrenchComplete,
} from '@/features/mobs/drenches';
import { GroupAnimalsComponent } from '@/features/mobs/group-animals.component';
import { ActionRunner } from '@/actions/action-runner';
import { wayTo } from '@/navigation/way-to';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { live } from '@/server/farm-data/live';
import { hasInterval, isWithholdingComplete } from '@/features/herd-treatments/plan';

@Component({
  selector: 'page-add-drench',
  imports: [
    AdministeredByComponent,
    DrugComponent,
    FormStepDirective,
    GroupAnimalsComponent,
    InputNumericComponent,
    MeatWithholdingComponent,
    MilkWithholdingComponent,
    OptionListComponent,
    RecordFormComponent,
    TreatmentStartComponent,
  ],
  templateUrl: './add-drench.page.html',
})
export class AddDrenchPage extends RecordFormPage {
  /** The record to edit. */
  readonly treatment = input<DrenchTreatment>();
  /** The earlier treatment, if the mob now gets another drug. */
  readonly after = input<DrenchTreatment>();
  readonly selection = input<DrugSelection>();

  private readonly farmService = inject(FarmService);
  /** Somebody may correct the mob of the earlier treatment while the form lies open. */
  private readonly latest = live({
    load: () => this.farmService.loadAgain('drenchTreatments', [this.after() ?? []].flat()),
    lists: ['drenchTreatments'],
    isSharedByFarms: true,
  });
  private readonly startsFrom = computed(() => {
    const [after, selection] = [this.latest()?.at(0) ?? this.after(), this.selection()];
    return after && selection && drenchWithNewDrug(after, selection.drug);
  });
  protected readonly drench = new RecordDraft(this, drenchForm, this.treatment, this.startsFrom);
  protected readonly answers = this.drench.answers;
  protected readonly fields = this.drench.fields;
  protected readonly counts = drenchCounts;
  protected readonly isDrenchComplete = isDrenchComplete;
  protected readonly isWithholdingComplete = isWithholdingComplete;

  protected readonly categories = categoriesFor.drenches;
  protected readonly doseIntervals = doseIntervals;
  protected readonly hasInterval = hasInterval;
  protected readonly methods = drenchMethods;
  private readonly drug = viewChild.required(DrugComponent);
  private readonly actionRunner = inject(ActionRunner);
  private readonly drugCabinetService = inject(DrugCabinetService);

  protected readonly givenTo = computed(() =>
    isGivenDrug(this.treatment(), this.answers()) ? `"${this.answers().mobName}"` : undefined,
  );

  protected save() {
    const after = this.after();
    const { selection = this.selection(), another } = this.drug();
    void this.drench.save({
      replacesPages: after ? 2 : 1,
      leadsTo: (drench) => another && wayTo('AddDrenchPage', { after: drench, selection: another }),
      afterwards: async ({ farm }) => {
        if (after) await this.actionRunner.run(endDrenchForNewDrug, [after]);
        await this.drugCabinetService.addUsed(farm, [{ selection }]);
      },
    });
  }
}
