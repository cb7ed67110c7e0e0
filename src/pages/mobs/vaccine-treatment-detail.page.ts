import { Component, computed, input } from '@angular/core';

import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { MobPageComponent } from '@/features/mobs/mob-page.component';
import { vaccinePage } from '@/features/mobs/vaccines';
import { type VaccineTreatment } from '@/records/vaccine-treatment';

@Component({
  selector: 'page-vaccine-treatment-detail',
  imports: [MobPageComponent, RecordDetailComponent],
  template: `
    <app-record-detail
      title="VACCINES"
      screenName="VaccineTreatmentDetail"
      [records]="followed().records"
      [standing]="page().standing"
    >
      <app-mob-page [records]="followed().records" [page]="page()" />
    </app-record-detail>
  `,
})
export class VaccineTreatmentDetailPage extends RecordDetailPage {
  readonly treatment = input.required<VaccineTreatment>();

  protected readonly followed = followRecords(this, 'vaccineTreatments', () => [this.treatment()]);
  protected readonly page = computed(() => vaccinePage(this.followed().records[0], this.followed().now));
}
