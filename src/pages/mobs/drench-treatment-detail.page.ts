/*
 * Shows one drench treatment with the animals of its first record. The page gets the treatment as
 * input, and `followRecord` turns it into the `shown` signal that the template reads throughout.
 */
import { Component, input } from '@angular/core';

import { followRecord } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { AnimalListComponent } from '@/features/mobs/animal-list.component';
import { drenchPage } from '@/features/mobs/drenches';
import { withReturnDates } from '@/features/mobs/mob-page';
import { type DrenchTreatment } from '@/records/drench-treatment';

/**
 * The disabled button is a mere label, present while `standing.at` is set. `records[0]` is read
 * unchecked, so `shown` must hold at least one record.
 */
@Component({
  selector: 'page-drench-treatment-detail',
  imports: [AnimalListComponent, RecordDetailComponent],
  template: `
    <app-record-detail title="DRENCHES" screenName="DrenchTreatmentDetail" [shown]="shown()">
      @if (shown().standing.at) {
        <div class="form"><button class="button" disabled>Treatment Completed</button></div>
      }
      <app-animal-list [value]="shown().records[0].animals" />
    </app-record-detail>
  `,
})
export class DrenchTreatmentDetailPage extends RecordDetailPage {
  readonly treatment = input.required<DrenchTreatment>();

  /**
   * Passes the input itself, because reading a required input during construction throws.
   */
  protected readonly shown = followRecord(
    this,
    'drenchTreatments',
    this.treatment,
    withReturnDates(drenchPage),
    'dryCowTreatments',
  );
}
