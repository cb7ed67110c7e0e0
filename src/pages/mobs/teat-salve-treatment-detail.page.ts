/*
 * Shows one teat salve treatment with the animals of its first record, fed by the `shown` signal
 * made from the input.
 */
import { Component, input } from '@angular/core';

import { followRecord } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { AnimalListComponent } from '@/features/mobs/animal-list.component';
import { teatSalvePage } from '@/features/mobs/teat-salves';
import { type TeatSalveTreatment } from '@/records/teat-salve-treatment';

@Component({
  selector: 'page-teat-salve-treatment-detail',
  imports: [AnimalListComponent, RecordDetailComponent],
  template: `
    <app-record-detail title="SPRAY/SALVE" [shown]="shown()">
      <app-animal-list [value]="shown().records[0].animals" />
    </app-record-detail>
  `,
})
export class TeatSalveTreatmentDetailPage extends RecordDetailPage {
  readonly treatment = input.required<TeatSalveTreatment>();

  /**
   * Follows the teat salve list alone and passes `teatSalvePage` directly, with no return dates
   * added. It must stay below `treatment`, whose signal it hands on unread.
   */
  protected readonly shown = followRecord(this, 'teatSalveTreatments', this.treatment, teatSalvePage);
}
