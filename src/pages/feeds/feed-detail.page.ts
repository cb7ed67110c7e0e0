/*
 * Shows one feed application as a detail page. The record passed in goes through followRecord,
 * whose callback joins it with the farm's lists to make the content that the template hands on
 * whole as shown.
 */
import { Component, input } from '@angular/core';

import { followRecord } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { feedPage } from '@/features/feeds/feed-records';
import { type FeedApplication } from '@/records/feed-application';
import { landChoice } from '@/records/land/land-record';

@Component({
  selector: 'page-feed-detail',
  imports: [RecordDetailComponent],
  template: `<app-record-detail title="FEED APPLICATION" [shown]="shown()" />`,
})
export class FeedDetailPage extends RecordDetailPage {
  readonly application = input.required<FeedApplication>();

  /**
   * The names after the callback are the farm lists that it reads, so a list used there must be
   * named here too. farm may be undefined, so landChoice must accept missing lists.
   */
  protected readonly shown = followRecord(
    this,
    'feedApplications',
    this.application,
    (feed, farm) =>
      feedPage(feed, landChoice(farm?.allPaddocks, farm?.feedProducts, farm?.feedProductCabinetEntries)),
    'allPaddocks',
    'feedProducts',
    'feedProductCabinetEntries',
  );
}
