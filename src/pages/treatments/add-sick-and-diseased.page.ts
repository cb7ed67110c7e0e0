import { Component, computed, input, signal } from '@angular/core';

import { AnimalIdComponent } from '@/features/treatments/animal-id/animal-id.component';
import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { RecordDraft } from '@/components/record-form/record-draft';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { YesNoComponent } from '@/components/yes-no/yes-no.component';
import { followClock } from '@/core/dates/follow-clock';
import { morningOf } from '@/core/dates/time';
import { DiseaseComponent } from '@/features/diseases/disease.component';
import { AreaAffectedComponent } from '@/features/treatments/form/area-affected.component';
import { isOutcomeComplete, nothingEntered } from '@/features/treatments/outcome';
import { OutcomeFieldsComponent } from '@/features/treatments/outcome-fields.component';
import { fateOf, fateOptions, unknownFate } from '@/features/treatments/sick/fate';
import { countsOfChange, countsOfNew, isSickComplete, sickForm } from '@/features/treatments/sick/sick-form';
import { type SickAndDiseasedRecord } from '@/records/animal-treatment';

/** For an animal that was found sick or dead. */
@Component({
  selector: 'page-add-sick-and-diseased',
  imports: [
    AnimalIdComponent,
    AreaAffectedComponent,
    DateAmPmDisplayComponent,
    DiseaseComponent,
    FormStepDirective,
    OutcomeFieldsComponent,
    RecordFormComponent,
    YesNoComponent,
  ],
  templateUrl: './add-sick-and-diseased.page.html',
})
export class AddSickAndDiseasedPage extends RecordFormPage {
  /** The record to edit. */
  readonly treatment = input<SickAndDiseasedRecord>();

  protected readonly animal = new RecordDraft(this, sickForm, this.treatment);
  protected readonly answers = this.animal.answers;
  protected readonly fields = this.animal.fields;
  protected readonly counts = computed(() =>
    this.animal.isNew() ? countsOfNew(this.isFateKnown()) : countsOfChange,
  );

  private readonly now = followClock();
  protected readonly today = computed(() => morningOf(this.now().time));
  protected readonly isFateKnown = signal(false);
  protected readonly fateOptions = fateOptions;
  protected readonly outcome = signal(nothingEntered);
  protected readonly isComplete = computed(
    () => isSickComplete(this.answers()) && (!this.isFateKnown() || isOutcomeComplete(this.outcome())),
  );

  protected takeNumber(animalCode: string) {
    const { farm, animal } = this.answers().animalKestrow!;
    this.animal.answer({ animalKestrow: { farm, animal: { ...animal, animalCode } } });
  }

  protected answerFateKnown(answer: 'Yes' | 'No') {
    this.isFateKnown.set(answer === 'Yes');
    this.outcome.set(nothingEntered);
  }

  protected save() {
    this.animal.answer(
      this.isFateKnown() ? fateOf({ date: this.today(), ...this.outcome() }) : unknownFate(this.treatment()),
    );
    void this.animal.save();
  }
}
