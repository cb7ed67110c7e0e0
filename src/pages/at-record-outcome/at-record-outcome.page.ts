import { Component, computed, inject, input, signal } from '@angular/core';
import { FormGroup } from '@angular/forms';

import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { validityOf } from '@/components/form-field/form-signals';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { Clock } from '@/core/dates/clock';
import { type HalfDay, morningOf } from '@/core/dates/time';
import { EventService } from '@/core/events/event.service';
import { getAnimalOrBirthId } from '@/features/treatments/cow';
import { ageOptions, needsAge, outcomeOptions } from '@/features/treatments/outcome';
import { TreatmentService } from '@/features/treatments/treatment.service';
import { SaveRunner } from '@/navigation/actions/save-runner';
import { type AnimalTreatment } from '@/records/animal-treatment';

/** What became of a cow that was treated and doesn't go back to the vat. */
@Component({
  selector: 'page-at-record-outcome',
  imports: [DateAmPmDisplayComponent, FormStepDirective, OptionListComponent, RecordFormComponent],
  template: `
    <app-record-form title="OUTCOME" (save)="doSave()">
      <section formStep="Outcome" [isComplete]="isValid()">
        <h2 class="name">Cow {{ cow() }}</h2>
        <app-option-list
          [list]="outcomeOptions"
          [formGroup]="form"
          (valueUpdated)="outcome.set($event)"
          (otherDescriptionUpdated)="detail.set($event)"
        />
        @if (needsAge(outcome())) {
          <app-option-list [list]="ageOptions" [formGroup]="form" (valueUpdated)="age.set($event)" />
        }
        <app-date-ampm-display
          dateLabel="Outcome Date"
          [formGroup]="form"
          [dateValue]="date()"
          [minDate]="treatment().treatmentStartDate"
          [maxDate]="now.halfDay"
          [showAmPm]="false"
          (dateUpdated)="chosenDate.set($event)"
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
  protected readonly ageOptions = ageOptions;
  protected readonly needsAge = needsAge;
  protected readonly now = inject(Clock).now();
  protected readonly form = new FormGroup({});
  protected readonly isValid = validityOf(this.form);
  protected readonly outcome = signal<string | null>(null);
  protected readonly detail = signal<string | null>(null);
  protected readonly age = signal<string | null>(null);
  protected readonly chosenDate = signal<HalfDay | undefined>(undefined);
  private readonly proposedDate = signal(morningOf(this.now.time));
  protected readonly date = computed(() => this.chosenDate() ?? this.proposedDate());
  protected readonly cow = computed(() => getAnimalOrBirthId(this.treatment()));

  protected override async onInit() {
    this.proposedDate.set(await this.treatmentService.loadDefaultOtherOutcomeDate(this.treatment()));
  }

  protected doSave() {
    void this.saveRunner.run(this, {
      save: () =>
        this.treatmentService.saveOutcome(this.treatment(), {
          outcome: this.outcome()!,
          detail: this.detail(),
          date: this.date(),
          age: this.age(),
        }),
      saved: (group) => this.eventService.publishTreatmentUpdated('ATRecordOutcomePage', ...group),
      goOn: () => this.leave(),
    });
  }
}
