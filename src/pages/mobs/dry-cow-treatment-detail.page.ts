import { Component, computed, input } from '@angular/core';

import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { followedPage } from '@/features/mobs/mob-page';
import { MobPageComponent } from '@/features/mobs/mob-page.component';
import { dryCowPage } from '@/features/mobs/dry-cows';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';

@Component({
  selector: 'page-dry-cow-treatment-detail',
  imports: [MobPageComponent, RecordDetailComponent],
  template: `
    <app-record-detail
      title="DRY COW"
      screenName="DryCowTreatmentDetail"
      [records]="followed().records"
      [standing]="page().standing"
    >
      <app-mob-page [records]="followed().records" [page]="page()" />
    </app-record-detail>
  `,
})
export class DryCowTreatmentDetailPage extends RecordDetailPage {
  readonly treatment = input.required<DryCowTreatment>();

  protected readonly followed = followRecords(
    this,
    'dryCowTreatments',
    () => [this.treatment()],
    'drenchTreatments',
  );
  protected readonly page = computed(() => followedPage(this.followed(), dryCowPage));
}
