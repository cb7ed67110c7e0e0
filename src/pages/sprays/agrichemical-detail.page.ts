import { Component, computed, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { MilestonesComponent } from '@/components/milestones/milestones.component';
import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { earlierSprayPage } from '@/features/sprays/earlier-sprays';
import { type AgrichemicalApplication } from '@/records/agrichemical-application';

@Component({
  selector: 'page-agrichemical-detail',
  imports: [FactsComponent, MilestonesComponent, RecordDetailComponent],
  template: `
    <app-record-detail
      title="AGRICHEMICAL"
      screenName="AgrichemicalDetail"
      [allowDiaryLink]="false"
      [records]="followed().records"
      [standing]="page().standing"
    >
      <app-facts [lines]="page().facts" />
      <h2 class="heading">Product</h2>
      <app-facts [lines]="page().product" />
      <h2 class="heading">Timeline</h2>
      <app-milestones [milestones]="page().milestones" />
    </app-record-detail>
  `,
})
export class AgrichemicalDetailPage extends RecordDetailPage {
  readonly agrichemical = input.required<AgrichemicalApplication>();

  protected readonly followed = followRecords(this, 'agrichemicalApplications', () => [this.agrichemical()]);
  protected readonly page = computed(() => earlierSprayPage(this.followed().records[0], this.followed().now));
}
