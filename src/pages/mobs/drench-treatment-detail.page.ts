import { Component, computed, input } from '@angular/core';

import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { drenchPage } from '@/features/mobs/drenches';
import { followedPage } from '@/features/mobs/mob-page';
import { MobPageComponent } from '@/features/mobs/mob-page.component';
import { type DrenchTreatment } from '@/records/drench-treatment';

@Component({
  selector: 'page-drench-treatment-detail',
  imports: [MobPageComponent, RecordDetailComponent],
  template: `
    <app-record-detail
      title="DRENCHES"
      screenName="DrenchTreatmentDetail"
      [records]="followed().records"
      [standing]="page().standing"
    >
      <app-mob-page [records]="followed().records" [page]="page()">
        @if (page().standing.at) {
          <div class="form"><button class="button" disabled>Treatment Completed</button></div>
        }
      </app-mob-page>
    </app-record-detail>
  `,
})
export class DrenchTreatmentDetailPage extends RecordDetailPage {
  readonly treatment = input.required<DrenchTreatment>();

  protected readonly followed = followRecords(
    this,
    'drenchTreatments',
    () => [this.treatment()],
    'dryCowTreatments',
  );
  protected readonly page = computed(() => followedPage(this.followed(), drenchPage));
}
