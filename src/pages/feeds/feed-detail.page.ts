import { Component, computed, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { followLandRecord } from '@/features/land/follow-land-record';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { feedFacts, feedStanding } from '@/features/feeds/feed-records';
import { type FeedApplication } from '@/records/feed-application';

@Component({
  selector: 'page-feed-detail',
  imports: [FactsComponent, RecordDetailComponent],
  template: `
    <app-record-detail title="FEED APPLICATION" [records]="[followed().record]" [standing]="standing()">
      <app-facts [lines]="facts()" />
    </app-record-detail>
  `,
})
export class FeedDetailPage extends RecordDetailPage {
  readonly application = input.required<FeedApplication>();

  protected readonly followed = followLandRecord(
    this,
    'feedApplications',
    () => this.application(),
    'feedProducts',
    'feedProductCabinetEntries',
  );
  protected readonly standing = computed(() => feedStanding(this.followed().record, this.followed().choice));
  protected readonly facts = computed(() => feedFacts(this.followed().record, this.followed().choice));
}
