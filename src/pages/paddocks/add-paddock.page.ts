/*
 * Form to add or edit a paddock, with its template in a separate HTML file. The draft, built from
 * `paddockForm` and the input, holds the answers and does the saving, after which the form can
 * start again for another paddock. Once something was added, leaving goes to the paddock list.
 */
import { Component, computed, inject, input } from '@angular/core';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { InputTextComponent } from '@/components/input-text/input-text.component';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { RecordDraft } from '@/components/record-form/record-draft';
import { type FormCounts } from '@/components/record-form/form-counts';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { farmAreaTypes, isPaddockComplete, paddockForm } from '@/features/paddocks/paddock-form';
import { type Paddock } from '@/records/paddock';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

@Component({
  selector: 'page-add-paddock',
  imports: [
    FormStepDirective,
    InputNumericComponent,
    InputTextComponent,
    OptionListComponent,
    RecordFormComponent,
  ],
  templateUrl: './add-paddock.page.html',
})
export class AddPaddockPage extends RecordFormPage {
  /** The paddock to edit. */
  readonly paddock = input<Paddock>();

  protected readonly draft = new RecordDraft(this, paddockForm, this.paddock);
  protected readonly answers = this.draft.answers;
  protected readonly fields = this.draft.fields;
  /**
   * Weighs the answers together with the paddock being edited, so it is worked out again when
   * either changes.
   */
  protected readonly isComplete = computed(() => isPaddockComplete(this.answers(), this.paddock()));
  protected readonly farmAreaTypes = farmAreaTypes;
  protected readonly counts: FormCounts = { screen: () => 'Paddocks_Add' };

  private readonly gaService = inject(FirebaseAnalyticsService);

  /**
   * The first event is tracked on each call, before the draft saves and for edits as well; the
   * second waits until the draft runs `countAnother`, and needs `andAnother`.
   */
  protected save(andAnother = false) {
    this.gaService.trackEvent('AddPaddockSave');
    const countAnother = async () => {
      if (andAnother) this.gaService.trackEvent('SaveAddAnother');
    };
    return this.draft.save({ replacesPages: 2, startsAgain: andAnother, afterwards: countAnother });
  }

  /** After adding paddocks, the back button leads to their list. */
  protected readonly leaveForList = () => {
    // False means that no navigation was started here, true that it was. The arrow function keeps
    // `this` when it is passed on as a value.
    if (!this.draft.added()) return false;
    void this.leaveFor(['PaddocksListPage'], 2);
    return true;
  };
}
