/*
 * Records the outcome of a treated cow or of a sick animal, on two pages that share a base class
 * and a template file. The base holds the entered outcome, follows the clock and merges the entry
 * with a proposed date. Each subclass supplies its options, its earliest day and the draft that it
 * saves to. On saving, the merged entry is converted to the form of the record at hand, given to
 * the draft as its answer, and saved.
 */
import { Component, computed, Directive, inject, input, type Signal, signal } from '@angular/core';

import { RecordDraft } from '@/components/record-form/record-draft';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { followClock } from '@/core/dates/follow-clock';
import { type HalfDay, morningOf } from '@/core/dates/time';
import { getAnimalOrBirthId } from '@/features/treatments/cow';
import {
  isOutcomeComplete,
  nothingEntered,
  type Outcome,
  outcomeOptions,
} from '@/features/treatments/outcome';
import { endOf, outcomeForm } from '@/features/treatments/outcome-form';
import { OutcomeFieldsComponent } from '@/features/treatments/outcome-fields.component';
import { fateOf, fateOptions } from '@/features/treatments/sick/fate';
import { fateForm } from '@/features/treatments/sick/sick-form';
import { type AnimalTreatment, type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { earliestDay } from '@/records/herd-treatments/doses';
import { getAnimalIdToEstimatedRtvMap, proposedOutcomeDate } from '@/records/herd-treatments/return-to-vat';
import { FarmService } from '@/server/farm-data/farm.service';
import { live } from '@/server/farm-data/live';

const parts = [FormStepDirective, OutcomeFieldsComponent, RecordFormComponent];

/**
 * Angular wants a decorator on a class that declares inputs, even an abstract one without a
 * template. Without it, the subclasses could not inherit the treatment input.
 */
@Directive()
abstract class RecordOutcomePage<T extends AnimalTreatment | SickAndDiseasedRecord> extends RecordFormPage {
  readonly treatment = input.required<T>();

  /**
   * A signal, so today and whatever is computed from it move on when the page stays open past
   * midnight.
   */
  protected readonly now = followClock();
  protected readonly today = computed(() => morningOf(this.now().time));
  protected readonly isOutcomeComplete = isOutcomeComplete;
  protected readonly outcome = signal(nothingEntered);
  protected readonly cow = computed(() => getAnimalOrBirthId(this.treatment()));
  /**
   * The default is today. A subclass may put another signal in its place, and entered() uses that
   * one, since it looks the field up only when called.
   */
  protected readonly proposedDate: Signal<HalfDay> = this.today;

  /**
   * A date in the outcome wins over the proposal: with 5 Jun AM proposed and 4 Jun AM picked, the
   * result holds 4 Jun AM. With no date entered, the proposal is saved as shown.
   */
  protected entered(): Outcome {
    return { date: this.proposedDate(), ...this.outcome() };
  }
}

/** The outcome of a treated cow that doesn't return to the vat. */
@Component({ selector: 'page-at-record-outcome', imports: parts, templateUrl: './record-outcome.page.html' })
export class ATRecordOutcomePage extends RecordOutcomePage<AnimalTreatment> {
  /**
   * Takes the input signal unread, as a required input has no value during construction.
   */
  private readonly ended = new RecordDraft(this, outcomeForm, this.treatment);
  private readonly farmService = inject(FarmService);
  private readonly mayHaveLeft = live(
    {
      // Starts both loads before awaiting either, so neither holds up the other. The mob lists
      // come as one array each, hence the flattening.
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
  protected readonly options = outcomeOptions;
  protected readonly earliest = computed(() => earliestDay(this.treatment(), this.now()));
  /**
   * Today stands in until the loaded treatments give a date, and also when they give none.
   */
  protected override readonly proposedDate = computed(() => this.mayHaveLeft() ?? this.today());

  protected save() {
    this.ended.answer(endOf(this.entered()));
    void this.ended.save();
  }
}

/** The outcome of a sick animal. */
@Component({ selector: 'page-sad-record-outcome', imports: parts, templateUrl: './record-outcome.page.html' })
export class SadRecordOutcomePage extends RecordOutcomePage<SickAndDiseasedRecord> {
  private readonly animal = new RecordDraft(this, fateForm, this.treatment);
  protected readonly options = fateOptions;
  /**
   * Nothing before the day of observation is offered. The proposed date remains the base's, which
   * is today.
   */
  protected readonly earliest = computed(() => this.treatment().observedDate);

  /**
   * Answers first, then saves, in the same order as the page for treated cows but with the fate
   * conversion.
   */
  protected save() {
    this.animal.answer(fateOf(this.entered()));
    void this.animal.save();
  }
}
