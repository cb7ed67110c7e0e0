import { Component, computed, inject, input } from '@angular/core';

import { DateDisplayComponent } from '@/components/date-display/date-display.component';
import { InputTextareaComponent } from '@/components/input-textarea/input-textarea.component';
import { EnteredRecord } from '@/components/record-form/entered-record';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { noteEntry, noteOn } from '@/features/paddocks/paddock-notes';
import { type Paddock } from '@/records/paddock';
import { type PaddockNote } from '@/records/paddock-note';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

@Component({
  selector: 'page-add-paddock-note',
  imports: [DateDisplayComponent, FormStepDirective, InputTextareaComponent, RecordFormComponent],
  template: `
    <app-record-form
      [title]="entered.isNew() ? 'ADD NOTE' : 'EDIT NOTE'"
      [canRemove]="!entered.isNew()"
      (save)="save()"
      (remove)="entered.remove()"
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
  /** The record that is to be changed. */
  readonly note = input<PaddockNote>();

  private readonly startsFrom = computed(() => noteOn(this.paddock()!));
  protected readonly entered = new EnteredRecord(this, noteEntry, this.note, this.startsFrom);
  protected readonly answers = this.entered.answers;
  protected readonly fields = this.entered.fields;

  private readonly gaService = inject(FirebaseAnalyticsService);

  protected save() {
    const count = async () => {
      if (this.entered.isNew()) this.gaService.trackEvent('NotePaddockSave');
    };
    void this.entered.save({ afterwards: count });
  }
}
