import { Component, input } from '@angular/core';

import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { followLandRecord } from '@/features/land/follow-land-record';
import { sprayPage } from '@/features/sprays/sprays';
import { type AgrichemicalApplicationV2 } from '@/records/agrichemical-application';

@Component({
  selector: 'page-agrichemical-detail-v2',
  imports: [RecordDetailComponent],
  template: `<app-record-detail title="AGRICHEMICAL" [shown]="shown()" />`,
})
export class AgrichemicalDetailV2Page extends RecordDetailPage {
  readonly application = input.required<AgrichemicalApplicationV2>();

  protected readonly shown = followLandRecord(
    this,
    'agrichemicalApplicationsV2',
    this.application,
    sprayPage,
    'agrichemicalProducts',
    'agrichemicalProductCabinetEntries',
  );
}
