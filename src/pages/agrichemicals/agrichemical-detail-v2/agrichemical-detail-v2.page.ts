/*
 * Shows one spraying with its facts and timeline. `followRecords` starts from the application that
 * the page was opened with and supplies records, farm lists and the time; `page` turns these into
 * what the template shows, and is worked out again when they change.
 */
import { Component, computed, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { MilestonesComponent } from '@/components/milestones/milestones.component';
import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { sprayPage } from '@/features/sprays/sprays';
import { type AgrichemicalApplicationV2 } from '@/records/agrichemical-application';

@Component({
  selector: 'page-agrichemical-detail-v2',
  imports: [FactsComponent, MilestonesComponent, RecordDetailComponent],
  template: `
    <app-record-detail title="AGRICHEMICAL" [records]="followed().records" [standing]="page().standing">
      <app-facts [lines]="page().facts" />
      <h2 class="heading">Timeline</h2>
      <app-milestones [milestones]="page().milestones" />
    </app-record-detail>
  `,
})
export class AgrichemicalDetailV2Page extends RecordDetailPage {
  readonly application = input.required<AgrichemicalApplicationV2>();

  /**
   * The application goes in as a list of one, which is why `page` reads `records[0]`. The names
   * after it are the farm lists that `page` takes from `farm`.
   */
  protected readonly followed = followRecords(
    this,
    'agrichemicalApplicationsV2',
    () => [this.application()],
    'allPaddocks',
    'agrichemicalProducts',
    'agrichemicalProductCabinetEntries',
  );
  protected readonly page = computed(() => {
    const { records, farm, now } = this.followed();
    // `farm` may still be undefined, so empty lists take its place and `sprayPage` needn't deal
    // with missing ones.
    const choice = {
      paddocks: farm?.allPaddocks ?? [],
      products: farm?.agrichemicalProducts ?? [],
      cabinet: farm?.agrichemicalProductCabinetEntries ?? [],
    };
    return sprayPage(records[0], choice, now);
  });
}
