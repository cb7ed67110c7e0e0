/*
 * Form to add a note to a paddock or to edit one. The draft ties the inputs to the form: the
 * template writes to `fields`, reads `answers` to judge the step complete, and leaves saving and
 * removing to the draft. Whether the draft is new decides the title, the remove button and the
 * analytics event.
 */
import { Component, computed, inject, input } from '@angular/core';

import { DateDisplayComponent } from '@/components/date-display/date-display.component';
import { InputTextareaComponent } from '@/components/input-textarea/input-textarea.component';
import { RecordDraft } from '@/components/record-form/record-draft';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { noteForm, noteOn } from '@/features/paddocks/paddock-notes';
import { type Paddock } from '@/records/paddock';
import { type PaddockNote } from '@/records/paddock-note';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

@Component({
  selector: 'page-add-paddock-note',
  imports: [DateDisplayComponent, FormStepDirective, InputTextareaComponent, RecordFormComponent],
  template: `
    <app-record-form
      [title]="draft.isNew() ? 'ADD NOTE' : 'EDIT NOTE'"
      [canRemove]="!draft.isNew()"
      (save)="save()"
      (remove)="draft.remove()"
    >
      <section formStep="Note" [isComplete]="!!answers().notes?.trim()">
        <app-date-display label="Date" [(value)]="fields.date" />
        <app-input-textarea label="Notes" maxLength="255" [(value)]="fields.notes" />
      </section>
    </app-record-form>
  `,
})
export class AddPaddockNotePage extends RecordFormPage {
  readonly paddock = input<Paddock>();
  /** The record to edit. */
  readonly note = input<PaddockNote>();

  /**
   * Computed, so that `paddock` isn't read here, during construction, before Angular has set the
   * inputs.
   */
  private readonly startsFrom = computed(() => noteOn(this.paddock()!));
  /**
   * Has to follow `note` and `startsFrom`, as class fields are initialised in order.
   */
  protected readonly draft = new RecordDraft(this, noteForm, this.note, this.startsFrom);
  protected readonly answers = this.draft.answers;
  protected readonly fields = this.draft.fields;

  private readonly gaService = inject(FirebaseAnalyticsService);

  protected save() {
    const count = async () => {
      // Edits aren't counted.
      if (this.draft.isNew()) this.gaService.trackEvent('NotePaddockSave');
    };
    // The result is dropped, so the template's save handler doesn't wait for it.
    void this.draft.save({ afterwards: count });
  }
}
