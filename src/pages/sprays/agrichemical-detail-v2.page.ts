import { Component, computed, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { MilestonesComponent } from '@/components/milestones/milestones.component';
import { followLandRecord } from '@/features/land/follow-land-record';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { sprayPage } from '@/features/sprays/sprays';
import { type AgrichemicalApplicationV2 } from '@/records/agrichemical-application';

@Component({
  selector: 'page-agrichemical-detail-v2',
  imports: [FactsComponent, MilestonesComponent, RecordDetailComponent],
  template: `
    <app-record-detail title="AGRICHEMICAL" [records]="[followed().record]" [standing]="page().standing">
      <app-facts [lines]="page().facts" />
      <h2 class="heading">Timeline</h2>
      <app-milestones [milestones]="page().milestones" />
    </app-record-detail>
  `,
})
export class AgrichemicalDetailV2Page extends RecordDetailPage {
  readonly application = input.required<AgrichemicalApplicationV2>();

  protected readonly followed = followLandRecord(
    this,
    'agrichemicalApplicationsV2',
    () => this.application(),
    'agrichemicalProducts',
    'agrichemicalProductCabinetEntries',
  );
  protected readonly page = computed(() => {
    const { record, choice, now } = this.followed();
    return sprayPage(record, choice, now);
  });
}
