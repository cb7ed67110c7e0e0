/*
 * Shows one dry cow treatment with the animals of its first record, reading everything from the
 * `shown` signal that `followRecord` makes of the input.
 */
import { Component, input } from '@angular/core';

import { followRecord } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { AnimalListComponent } from '@/features/mobs/animal-list.component';
import { dryCowPage } from '@/features/mobs/dry-cows';
import { withReturnDates } from '@/features/mobs/mob-page';
import { type DryCowTreatment } from '@/records/dry-cow-treatment';

@Component({
  selector: 'page-dry-cow-treatment-detail',
  imports: [AnimalListComponent, RecordDetailComponent],
  template: `
    <app-record-detail title="DRY COW" screenName="DryCowTreatmentDetail" [shown]="shown()">
      <app-animal-list [value]="shown().records[0].animals" />
    </app-record-detail>
  `,
})
export class DryCowTreatmentDetailPage extends RecordDetailPage {
  readonly treatment = input.required<DryCowTreatment>();

  /**
   * Mirrors the drench page: the treatment's own list comes first, the other kind last. The input
   * is passed unread, since a required input has no value until it is bound.
   */
  protected readonly shown = followRecord(
    this,
    'dryCowTreatments',
    this.treatment,
    withReturnDates(dryCowPage),
    'drenchTreatments',
  );
}
