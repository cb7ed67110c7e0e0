import { Component, input } from '@angular/core';

import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { feedPage } from '@/features/feeds/feed-records';
import { followLandRecord } from '@/features/land/follow-land-record';
import { type FeedApplication } from '@/records/feed-application';

@Component({
  selector: 'page-feed-detail',
  imports: [RecordDetailComponent],
  template: `<app-record-detail title="FEED APPLICATION" [shown]="shown()" />`,
})
export class FeedDetailPage extends RecordDetailPage {
  readonly application = input.required<FeedApplication>();

  protected readonly shown = followLandRecord(
    this,
    'feedApplications',
    this.application,
    feedPage,
    'feedProducts',
    'feedProductCabinetEntries',
  );
}
