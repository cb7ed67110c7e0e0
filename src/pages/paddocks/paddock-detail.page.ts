import { Component, computed, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { MilestonesComponent } from '@/components/milestones/milestones.component';
import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { paddockHistory } from '@/features/paddocks/paddock-history';
import { paddockFacts, paddockStanding } from '@/features/paddocks/paddock-page';
import { type Paddock } from '@/records/paddock';

@Component({
  selector: 'page-paddock-detail',
  imports: [FactsComponent, MilestonesComponent, RecordDetailComponent],
  template: `
    <app-record-detail
      title="PADDOCK"
      [allowDiaryLink]="false"
      [records]="followed().records"
      [standing]="standing()"
    >
      <app-facts [lines]="facts()" />
      @if (history().length) {
        <h2 class="heading">History</h2>
        <app-milestones [milestones]="history()" />
      }
    </app-record-detail>
  `,
})
export class PaddockDetailPage extends RecordDetailPage {
  readonly paddock = input.required<Paddock>();

  protected readonly followed = followRecords(
    this,
    'paddocks',
    () => [this.paddock()],
    'allPaddockNotes',
    'fertiliserApplications',
    'feedApplications',
    'agrichemicalApplicationsV2',
    'fertiliserProducts',
    'feedProducts',
    'agrichemicalProducts',
  );
  private readonly shown = computed(() => this.followed().records[0]);
  protected readonly facts = computed(() => paddockFacts(this.shown()));
  protected readonly standing = computed(() => {
    const { farm, now } = this.followed();
    return paddockStanding(this.shown(), farm?.agrichemicalApplicationsV2 ?? [], now);
  });
  protected readonly history = computed(() => {
    const { farm } = this.followed();
    return farm ? paddockHistory(this.shown(), farm) : [];
  });
}
