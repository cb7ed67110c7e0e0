/*
 * Shows one paddock note, without a diary link, from a signal that `followRecord` derives from the
 * input and the `notePage` function.
 */
import { Component, input } from '@angular/core';

import { followRecord } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { notePage } from '@/features/paddocks/paddock-notes';
import { type PaddockNote } from '@/records/paddock-note';

@Component({
  selector: 'page-paddock-note-detail',
  imports: [RecordDetailComponent],
  template: `<app-record-detail title="PADDOCK NOTE" [allowDiaryLink]="false" [shown]="shown()" />`,
})
export class PaddockNoteDetailPage extends RecordDetailPage {
  readonly note = input.required<PaddockNote>();

  /**
   * Pass `note` itself, not `note()`, which would throw here because the input isn't set yet.
   */
  protected readonly shown = followRecord(this, 'allPaddockNotes', this.note, notePage, 'allPaddocks');
}
