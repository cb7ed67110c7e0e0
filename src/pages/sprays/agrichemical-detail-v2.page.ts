/*
 * Shows one spray record and keeps it up to date while the page is open. `followRecord` joins the
 * given record with the farm lists and the time, and `sprayPage` turns them into what the template
 * shows.
 */
import { Component, input } from '@angular/core';

import { followRecord } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { sprayPage } from '@/features/sprays/sprays';
import { type AgrichemicalApplicationV2 } from '@/records/agrichemical-application';
import { landChoice } from '@/records/land/land-record';

@Component({
  selector: 'page-agrichemical-detail-v2',
  imports: [RecordDetailComponent],
  template: `<app-record-detail title="AGRICHEMICAL" [shown]="shown()" />`,
})
export class AgrichemicalDetailV2Page extends RecordDetailPage {
  /**
   * Required, since there is nothing to show without a record; it is handed on as a signal.
   */
  readonly application = input.required<AgrichemicalApplicationV2>();

  /**
   * The list names at the end match the lists read from `farm` in the callback. Change both
   * together. `farm` may be missing, hence the `?.`.
   */
  protected readonly shown = followRecord(
    this,
    'agrichemicalApplicationsV2',
    this.application,
    (spray, farm, now) =>
      sprayPage(
        spray,
        landChoice(farm?.allPaddocks, farm?.agrichemicalProducts, farm?.agrichemicalProductCabinetEntries),
        now,
      ),
    'allPaddocks',
    'agrichemicalProducts',
    'agrichemicalProductCabinetEntries',
  );
}
