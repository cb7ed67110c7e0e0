/*
 * Records the fate of a sick animal and the date that goes with it. The fields component shows the
 * fate options, proposes today and takes the day of observation as the earliest. Its entries come
 * back through the two-way bound outcome signal, which also decides whether the step is complete.
 * Saving converts them to a fate, gives that to the entered record as its answer and then saves
 * it.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { EnteredRecord } from '@/components/record-form/entered-record';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { Clock } from '@/core/dates/clock';
import { morningOf } from '@/core/dates/time';
import { getAnimalOrBirthId } from '@/features/treatments/cow';
import { isOutcomeComplete, nothingEntered } from '@/features/treatments/outcome';
import { OutcomeFieldsComponent } from '@/features/treatments/outcome-fields.component';
import { fateOf, fateOptions } from '@/features/treatments/sick/fate';
import { fateEntry } from '@/features/treatments/sick/sick-entry';
import { type SickAndDiseasedRecord } from '@/records/animal-treatment';

/** What became of an animal that was sick. */
@Component({
  selector: 'page-sad-record-outcome',
  imports: [FormStepDirective, OutcomeFieldsComponent, RecordFormComponent],
  template: `
    <app-record-form title="OUTCOME" (save)="save()">
      <section formStep="Outcome" [isComplete]="isOutcomeComplete(outcome())">
        <h2 class="name">Cow {{ cow() }}</h2>
        <app-outcome-fields
          [options]="fateOptions"
          [proposedDate]="today"
          [earliest]="treatment().observedDate"
          [(value)]="outcome"
        />
      </section>
    </app-record-form>
  `,
})
export class SadRecordOutcomePage extends RecordFormPage {
  readonly treatment = input.required<SickAndDiseasedRecord>();

  /**
   * The signal itself is passed on, because the required input cannot be read until Angular has
   * set it.
   */
  private readonly animal = new EnteredRecord(this, fateEntry, this.treatment);
  protected readonly fateOptions = fateOptions;
  /**
   * Fixed when the page is created and used both for the proposal and on saving. The date that is
   * saved is thus the one shown, even if midnight passes in between.
   */
  protected readonly today = morningOf(inject(Clock).time());
  protected readonly isOutcomeComplete = isOutcomeComplete;
  protected readonly outcome = signal(nothingEntered);
  protected readonly cow = computed(() => getAnimalOrBirthId(this.treatment()));

  protected save() {
    // Today comes first in the object, so a date that the user entered overrides it.
    this.animal.answer(fateOf({ date: this.today, ...this.outcome() }));
    void this.animal.save();
  }
}
