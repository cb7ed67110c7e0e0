/*
 * Records how a treated cow's case ended, with a date that is worked out beforehand. The open
 * treatments are loaded and turned into a proposed date, which goes to the outcome fields along
 * with the earliest day. What the user enters comes back through the two-way bound outcome signal.
 * Saving merges the two, hands the result to the entered record and then saves that record.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { EnteredRecord } from '@/components/record-form/entered-record';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { Clock } from '@/core/dates/clock';
import { morningOf } from '@/core/dates/time';
import { getAnimalOrBirthId } from '@/features/treatments/cow';
import { isOutcomeComplete, nothingEntered, outcomeOptions } from '@/features/treatments/outcome';
import { endOf, outcomeEntry } from '@/features/treatments/outcome-entry';
import { OutcomeFieldsComponent } from '@/features/treatments/outcome-fields.component';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { earliestDay } from '@/records/herd-treatments/doses';
import { getAnimalIdToEstimatedRtvMap, proposedOutcomeDate } from '@/records/herd-treatments/return-to-vat';
import { FarmService } from '@/server/farm-data/farm.service';
import { live } from '@/server/farm-data/live';

/** What became of a cow that was treated and doesn't go back to the vat. */
@Component({
  selector: 'page-at-record-outcome',
  imports: [FormStepDirective, OutcomeFieldsComponent, RecordFormComponent],
  template: `
    <app-record-form title="OUTCOME" (save)="save()">
      <section formStep="Outcome" [isComplete]="isOutcomeComplete(outcome())">
        <h2 class="name">Cow {{ cow() }}</h2>
        <app-outcome-fields
          [options]="outcomeOptions"
          [proposedDate]="proposedDate()"
          [earliest]="earliest()"
          [(value)]="outcome"
        />
      </section>
    </app-record-form>
  `,
})
export class ATRecordOutcomePage extends RecordFormPage {
  readonly treatment = input.required<AnimalTreatment>();

  /**
   * Gets the input as a signal and does not read it here: a required input has no value yet while
   * the fields are initialised, and reading it would throw.
   */
  private readonly ended = new EnteredRecord(this, outcomeEntry, this.treatment);
  protected readonly outcomeOptions = outcomeOptions;
  protected readonly isOutcomeComplete = isOutcomeComplete;
  protected readonly outcome = signal(nothingEntered);
  protected readonly cow = computed(() => getAnimalOrBirthId(this.treatment()));

  /**
   * Read once, when the page is created. The earliest day and the fallback date therefore stay as
   * they were on opening, while the proposal below is given a time of its own.
   */
  private readonly now = inject(Clock).now();
  private readonly farmService = inject(FarmService);
  /**
   * The names under lists match the three kinds of record that the loader reads, so a change to
   * one belongs in the other too.
   */
  private readonly mayHaveLeft = live(
    {
      // Both loads are started before the first await, so they run side by side. The mob lists
      // arrive as one array per list and are flattened to join the cows' treatments in a single
      // array.
      load: async () => {
        const ofMobs = this.ended.lists(['drenchTreatments', 'dryCowTreatments']).load();
        const ofCows = this.farmService.loadOpen('animalTreatments', [this.treatment()]);
        return [...(await ofCows), ...(await ofMobs).flat()];
      },
      lists: ['animalTreatments', 'drenchTreatments', 'dryCowTreatments'],
    },
    (treatments, now) =>
      proposedOutcomeDate(this.treatment(), getAnimalIdToEstimatedRtvMap(treatments, now), now),
  );
  protected readonly earliest = computed(() => earliestDay(this.treatment(), this.now));
  /**
   * Falls back to this morning as long as there is no date to propose, for instance before the
   * treatments are loaded.
   */
  protected readonly proposedDate = computed(() => this.mayHaveLeft() ?? morningOf(this.now.time));

  protected save() {
    // The outcome is spread last, so a date in it replaces the proposed one. The answer has to be
    // given before the save that follows.
    this.ended.answer(endOf({ date: this.proposedDate(), ...this.outcome() }));
    void this.ended.save();
  }
}
