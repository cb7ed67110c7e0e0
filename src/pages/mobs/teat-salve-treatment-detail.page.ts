import { Component, computed, input } from '@angular/core';

import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { MobPageComponent } from '@/features/mobs/mob-page.component';
import { teatSalvePage } from '@/features/mobs/teat-salves';
import { type TeatSalveTreatment } from '@/records/teat-salve-treatment';

@Component({
  selector: 'page-teat-salve-treatment-detail',
  imports: [MobPageComponent, RecordDetailComponent],
  template: `
    <app-record-detail title="SPRAY/SALVE" [records]="followed().records" [standing]="page().standing">
      <app-mob-page [records]="followed().records" [page]="page()" />
    </app-record-detail>
  `,
})
export class TeatSalveTreatmentDetailPage extends RecordDetailPage {
  readonly treatment = input.required<TeatSalveTreatment>();

  protected readonly followed = followRecords(this, 'teatSalveTreatments', () => [this.treatment()]);
  protected readonly page = computed(() => teatSalvePage(this.followed().records[0], this.followed().now));
}
