import { Component, computed, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { noteFacts, noteStanding } from '@/features/paddocks/paddock-notes';
import { type PaddockNote } from '@/records/paddock-note';

@Component({
  selector: 'page-paddock-note-detail',
  imports: [FactsComponent, RecordDetailComponent],
  template: `
    <app-record-detail
      title="PADDOCK NOTE"
      [allowDiaryLink]="false"
      [records]="followed().records"
      [standing]="standing()"
    >
      <app-facts [lines]="facts()" />
    </app-record-detail>
  `,
})
export class PaddockNoteDetailPage extends RecordDetailPage {
  readonly note = input.required<PaddockNote>();

  protected readonly followed = followRecords(this, 'allPaddockNotes', () => [this.note()], 'allPaddocks');
  private readonly shown = computed(() => this.followed().records[0]);
  protected readonly standing = computed(() =>
    noteStanding(this.shown(), this.followed().farm?.allPaddocks ?? []),
  );
  protected readonly facts = computed(() => noteFacts(this.shown()));
}
