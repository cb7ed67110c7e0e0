/*
 * Records the outcome for one treated cow. The page proposes a date from the cow's open
 * treatments, or this morning if they yield none, and the outcome fields collect what the user
 * enters into `outcome`. On saving, the entries are laid over the proposed date, and the result is
 * handed to the `EnteredRecord` before that is saved.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { FormGroup } from '@angular/forms';

import { validityOf } from '@/components/form-field/form-signals';
import { EnteredRecord } from '@/components/record-form/entered-record';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { Clock } from '@/core/dates/clock';
import { morningOf } from '@/core/dates/time';
import { getAnimalOrBirthId } from '@/features/treatments/cow';
import { nothingEntered, outcomeOptions } from '@/features/treatments/outcome';
import { endOf, outcomeEntry } from '@/features/treatments/outcome-entry';
import { OutcomeFieldsComponent } from '@/features/treatments/outcome-fields.component';
import { proposedOutcomeDate } from '@/features/treatments/return-to-vat';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { live } from '@/server/farm-data/live';

/** What became of a cow that was treated and doesn't go back to the vat. */
@Component({
  selector: 'page-at-record-outcome',
  imports: [FormStepDirective, OutcomeFieldsComponent, RecordFormComponent],
  template: `
    <app-record-form title="OUTCOME" (save)="save()">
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

  /**
   * Gets the input itself, not its value: a required input can't be read yet while the fields of
   * the class are being set up.
   */
  private readonly ended = new EnteredRecord(this, outcomeEntry, this.treatment);
  protected readonly outcomeOptions = outcomeOptions;
  /**
   * Has no controls of its own and is handed to the outcome fields. Angular takes an empty group
   * as valid, so `isValid` means something only once controls have been added.
   */
  protected readonly form = new FormGroup({});
  protected readonly isValid = validityOf(this.form);
  protected readonly outcome = signal(nothingEntered);
  protected readonly cow = computed(() => getAnimalOrBirthId(this.treatment()));

  /**
   * Fixed when the page is created, so the fallback doesn't change if the page stays open past
   * midnight.
   */
  private readonly today = morningOf(inject(Clock).time());
  private readonly farmService = inject(FarmService);
  private readonly mayHaveLeft = live(
    {
      // The treatment is read inside the function, when the load runs, since the input has no
      // value any earlier.
      load: () => this.farmService.loadOpen('animalTreatments', [this.treatment()]),
      lists: ['animalTreatments'],
    },
    (treatments, now) => proposedOutcomeDate(this.treatment(), treatments, now),
  );
  /**
   * Follows the treatments as they load or change, so it may move while the page is open. A date
   * that the user picked is kept apart from it, in `outcome`.
   */
  protected readonly proposedDate = computed(() => this.mayHaveLeft() ?? this.today);

  protected save() {
    // The order matters: a date in `outcome` replaces the proposed one. With 5 Jun AM proposed and
    // 4 Jun AM entered, 4 Jun AM is saved; without a date in `outcome`, 5 Jun AM is.
    this.ended.answer(endOf({ date: this.proposedDate(), ...this.outcome() }));
    void this.ended.save();
  }
}
