/*
 * Shows one spray record of the earlier kind, from its own list `agrichemicalApplications`, and
 * follows its changes. It has no link to the diary.
 */
import { Component, input } from '@angular/core';

import { followRecord } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { earlierSprayPage } from '@/features/sprays/earlier-sprays';
import { type AgrichemicalApplication } from '@/records/agrichemical-application';

@Component({
  selector: 'page-agrichemical-detail',
  imports: [RecordDetailComponent],
  template: `
    <app-record-detail
      title="AGRICHEMICAL"
      screenName="AgrichemicalDetail"
      [allowDiaryLink]="false"
      [shown]="shown()"
    />
  `,
})
export class AgrichemicalDetailPage extends RecordDetailPage {
  readonly agrichemical = input.required<AgrichemicalApplication>();

  /**
   * Only the record and the time are needed here, so the farm argument is ignored and no further
   * lists are named.
   */
  protected readonly shown = followRecord(
    this,
    'agrichemicalApplications',
    this.agrichemical,
    (spray, _, now) => earlierSprayPage(spray, now),
  );
}
