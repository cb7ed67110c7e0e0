import { Component, computed, inject, input, signal } from '@angular/core';
import { FormGroup } from '@angular/forms';

import { validityOf } from '@/components/form-field/form-signals';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { Clock } from '@/core/dates/clock';
import { morningOf } from '@/core/dates/time';
import { EventService } from '@/core/events/event.service';
import { getAnimalOrBirthId } from '@/features/treatments/cow';
import { nothingEntered, outcomeOptions } from '@/features/treatments/outcome';
import { OutcomeFieldsComponent } from '@/features/treatments/outcome-fields.component';
import { TreatmentService } from '@/features/treatments/treatment.service';
import { SaveRunner } from '@/navigation/actions/save-runner';
import { type AnimalTreatment } from '@/records/animal-treatment';

/** What became of a cow that was treated and doesn't go back to the vat. */
@Component({
  selector: 'page-at-record-outcome',
  imports: [FormStepDirective, OutcomeFieldsComponent, RecordFormComponent],
  template: `
    <app-record-form title="OUTCOME" (save)="doSave()">
      <section formStep="Outcome" [isComplete]="isValid()">
        <h2 class="name">Cow {{ cow() }}</h2>
        <app-outcome-fields
          [options]="outcomeOptions"
          [formGroup]="form"
          [proposedDate]="proposedDate()"
          [earliest]="treatment().treatmentStartDate"
          [(outcome)]="outcome"
        />
      </section>
    </app-record-form>
  `,
})
export class ATRecordOutcomePage extends RecordFormPage {
  readonly treatment = input.required<AnimalTreatment>();

  private readonly eventService = inject(EventService);
  private readonly saveRunner = inject(SaveRunner);
  private readonly treatmentService = inject(TreatmentService);

  protected readonly outcomeOptions = outcomeOptions;
  protected readonly form = new FormGroup({});
  protected readonly isValid = validityOf(this.form);
  protected readonly outcome = signal(nothingEntered);
  protected readonly proposedDate = signal(morningOf(inject(Clock).time()));
  protected readonly cow = computed(() => getAnimalOrBirthId(this.treatment()));

  protected override async onInit() {
    this.proposedDate.set(await this.treatmentService.loadDefaultOtherOutcomeDate(this.treatment()));
  }

  protected doSave() {
    void this.saveRunner.run(this, {
      save: () =>
        this.treatmentService.saveOutcome(this.treatment(), {
          date: this.proposedDate(),
          ...this.outcome(),
        }),
      saved: (group) => this.eventService.publishTreatmentUpdated('ATRecordOutcomePage', ...group),
      goOn: () => this.leave(),
    });
  }
}
